import { Paperclip, Trash2 } from 'lucide-react'
import { useRef } from 'react'
import { attachToLine, detachFromLine, readAttachment } from '@/core/banking'
import { offerUndo, useLoaded } from '@/core/records'
import { ReceiptError } from '@/data/receipts/services/receiptFiles'
import {
  type BankTransactionAttachment,
  bankTransactionAttachments,
} from '@/data/records/bankTransactionAttachments'
import type { BankTransaction } from '@/data/records/bankTransactions'
import { useTranslation } from '@/i18n'
import { Button, FileInput, IconButton } from '@/shared/components'
import { showToast } from '@/shared/services/showToast'
import { openFile } from '@/shared/utils/io/openFile'

/** Papers that belong to a payment itself, such as the slip of a cash machine. */
export function Attachments({ line }: { line: BankTransaction }) {
  const { t } = useTranslation()
  const picker = useRef<HTMLInputElement>(null)
  const attachments = useLoaded(bankTransactionAttachments).filter(
    ({ txId, deletedAt }) => txId === line.id && !deletedAt,
  )
  const add = async (files: readonly File[]) => {
    for (const file of files) {
      const message = await attachToLine(line.id, file)
        .then((isNew) =>
          isNew ? null : t('banking.files.twice', '{name} is attached already', { name: file.name }),
        )
        .catch((error: unknown) =>
          error instanceof ReceiptError
            ? t('banking.files.refused', '{name} is no picture or PDF up to 25 MB.', { name: file.name })
            : t('banking.files.notKept', '{name} was not kept. Make room on this device and try again.', {
                name: file.name,
              }),
        )
      if (message) showToast({ type: 'warning', message })
    }
  }
  const open = async (attachment: BankTransactionAttachment) => {
    const file = await readAttachment(attachment)
    if (file) await openFile(file, attachment.fileName ?? attachment.blobKey)
    else
      showToast({
        type: 'warning',
        message: t(
          'banking.files.away',
          'This file is on another device. Connect to the internet to see it.',
        ),
      })
  }
  return (
    <div>
      {attachments.map((attachment) => (
        <p key={attachment.id} className="line">
          <Button variant="link" className="grow clip" onClick={() => void open(attachment)}>
            {attachment.fileName ?? attachment.blobKey}
          </Button>
          <IconButton
            icon={Trash2}
            size="sm"
            label={t('banking.files.remove', 'Remove receipt')}
            onClick={() => {
              const message = t('banking.files.removed', 'Receipt removed')
              offerUndo(message, detachFromLine(attachment.id, message))
            }}
          />
        </p>
      ))}
      <Button size="sm" variant="quiet" icon={Paperclip} onClick={() => picker.current?.click()}>
        {t('banking.files.add', 'Attach receipt')}
      </Button>
      <FileInput
        ref={picker}
        label={t('banking.files.add', 'Attach receipt')}
        accept="image/*,.pdf"
        multiple
        onChoose={(_, files) => void add(files)}
      />
    </div>
  )
}
