import { attachToLine, detachFromLine, readAttachment } from '@/core/banking'
import { useLoaded } from '@/core/records'
import { bankTransactionAttachments } from '@/data/records/bankTransactionAttachments'
import type { BankTransaction } from '@/data/records/bankTransactions'
import { AttachedFiles } from '@/shared/components/AttachedFiles'

/** What belongs to a bank line itself. */
export function Attachments({ line }: { line: BankTransaction }) {
  const attachments = useLoaded(bankTransactionAttachments).filter(
    ({ txId, deletedAt }) => txId === line.id && !deletedAt,
  )
  return (
    <AttachedFiles
      files={attachments.map((attachment) => ({
        id: attachment.id,
        name: attachment.fileName ?? attachment.blobKey,
        read: () => readAttachment(attachment),
        remove: (description) => detachFromLine(attachment.id, description),
      }))}
      add={(file) => attachToLine(line.id, file)}
    />
  )
}
