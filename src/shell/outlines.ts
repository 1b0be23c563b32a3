import { shallowRef } from 'vue'
import { loadSoon } from './lateCode'

/** The outline of each icon. None until their file has come: the start doesn't wait for it. */
export const outlines = shallowRef<Record<string, string>>({})

export const loadOutlines = async () =>
  void (outlines.value = (await loadSoon(() => import('virtual:icons'))).default)
