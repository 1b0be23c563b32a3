const MEGABYTE = 1_048_576

/**
 * Which of the chosen files are small enough, in their order. With `used` the limit holds for the sum,
 * which begins there and grows with each accepted file.
 */
export function areSmallEnough(sizes: number[], megabytes: number, used?: number) {
  let sum = used ?? 0
  return sizes.map(size => {
    const isAccepted = (used === undefined ? size : sum + size) <= megabytes * MEGABYTE
    if (isAccepted) sum += size
    return isAccepted
  })
}
