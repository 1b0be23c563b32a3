import { inject, type InjectionKey } from 'vue'

/** The label of the form row that a field stands in, for screen readers. */
export const ROW_LABEL: InjectionKey<() => string> = Symbol('row label')

export const useRowLabel = () => inject(ROW_LABEL, () => '')
