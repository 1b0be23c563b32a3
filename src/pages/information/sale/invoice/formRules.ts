/** What only a spot sale has: the container numbers follow its sources until the user types some. */
export interface Containers {
  cntrNo?: string | null
  isAutomatic: boolean
}

export const fillContainers = ({ cntrNo, isAutomatic }: Containers, ofSources: string): Containers =>
  isAutomatic || !cntrNo || cntrNo === ofSources
    ? { cntrNo: ofSources, isAutomatic: true }
    : { cntrNo, isAutomatic }
