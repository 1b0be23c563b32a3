import { computed } from 'vue'
import type { Permission } from '@/api/uac/rights'
import type { Confirm } from '@/hooks/useConfirm'
import { hasPermission } from '@/mixins/commonMixins'
import { confirmChange } from './confirmations'

export const NO_CHANGE_RIGHT = '单据已过账，您没有修改权限'

/**
 * A posted document is changed by force: by those who may, and who mean it. `isMeant`: the user has come for that;
 * whoever has opened a draft that a colleague posted meanwhile is asked first.
 */
export function useForcedChange(isPosted: () => boolean, permission: Permission, isMeant: boolean) {
  const canSave = computed(() => !isPosted() || hasPermission(permission))
  return {
    canSave,
    whyFixed: () => (canSave.value ? undefined : NO_CHANGE_RIGHT),
    confirmForce: async (confirm: Confirm) => !isPosted() || isMeant || Boolean(await confirm(confirmChange)),
  }
}
