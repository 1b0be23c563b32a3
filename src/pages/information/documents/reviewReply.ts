import type { DocumentReply } from '@/api/erp/shared'
import type { Confirm, Confirmation } from '@/hooks/useConfirm'

/** Lists the documents in the way. Without a text of its own the dialog shows the gateway's. */
export const showDocumentsInTheWay = (reply: DocumentReply, confirm: Confirm, refused: Confirmation) =>
  confirm({ desc: reply.message, ...refused, inTheWay: reply.associateDocumentInfo ?? [] })

/** The gateway answers 200 also when it saved nothing: the typed name exists, or other documents are in the way. */
export async function reviewReply(
  reply: DocumentReply | null,
  confirm: Confirm,
  { sameName, refused }: { sameName?: Confirmation; refused: Confirmation },
) {
  if (reply?.repeatFlag && sameName) return (await confirm(sameName)) ? 'resend' : 'refused'
  if (!reply?.hasError) return 'saved'
  await showDocumentsInTheWay(reply, confirm, refused)
  return 'refused'
}
