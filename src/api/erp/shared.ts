/** What the records of the business service have in common. */

/** A decimal as the user typed it or as the gateway answers it; empty is null or an empty text. */
export type Figure = string | number | null

/** A key of a dictionary or of the country list: compare it as text. */
export type Code = string | number

/** What the gateway needs to change a saved record: a stale version is refused. */
export interface RecordKey {
  id: string
  version?: number
}

/** A file that hangs on a record; the upload's own further fields travel with it. */
export interface AttachmentFile {
  url: string
  name?: string
  /** Bytes. */
  fileSize?: number
  /** 1 image, 3 video. */
  fileType?: number
  createdTime?: string
}

/** A document or register entry that another record depends on. The lists fill one name of each pair. */
export interface RelatedDocument {
  documentType?: number
  orderCategory?: number
  documentTypeDesc?: string
  orderCategoryDesc?: string
  documentNo?: string
  orderNo?: string
  documentId?: string
  orderId?: string
}

/** The answer to "may this entry be deleted?"; when not, the documents in the way. */
export interface DeleteCheck {
  isCheck: boolean
  forcedEditResultDetailVOS?: RelatedDocument[]
}

/** The answer to a document's save or delete. */
export interface DocumentReply {
  /** The saved document. */
  id?: string
  /** The name typed for a new customer or supplier exists already. */
  repeatFlag?: boolean
  /** Other documents are in the way: nothing was changed. */
  hasError?: boolean
  associateDocumentInfo?: RelatedDocument[]
  /** Why they are in the way, in words for the user. */
  message?: string
}
