/*
 * Lists the files of a payment, each with a way to open and to remove it, and offers a picker
 * while there is room for more. Reading, adding and removing are left to functions of the caller,
 * whose answers become toasts, a message about a missing file or an offer to undo. No list is kept
 * here, so a change shows once the caller passes new `files`.
 */
import { Paperclip, Trash2 } from 'lucide-react'
import { useRef } from 'react'
import { offerUndo } from '@/core/records'
import type { Changes } from '@/data/changes'
import { ReceiptError } from '@/data/receipts/services/receiptFiles'
import { useTranslation } from '@/i18n'
import { Button, FileInput, IconButton } from '@/shared/components'
import { oncePerPress } from '@/shared/hooks/ui/useSteadyPress'
import { showToast } from '@/shared/services/showToast'
import { openFile } from '@/shared/utils/io/openFile'
import { sayMissingFile } from './documents/sayMissingFile'

interface AttachedFile {
  id: string
  name: string
  /** Reads the file; null where it is on another device. */
  read: () => Promise<Blob | null>
  remove: (description: string) => Changes
}

interface AttachedFilesProps {
  files: readonly AttachedFile[]
  /** Adds a file. Answers false where this very file is there already, and throws a `ReceiptError` on what is none. */
  add: (file: File) => Promise<boolean>
  /** The payment has room for a single file. */
  isSingle?: boolean
}

/** Papers that belong to a payment itself, such as the slip of a cash machine. */
export function AttachedFiles({ files, add, isSingle = false }: AttachedFilesProps) {
  const { t } = useTranslation()
  const picker = useRef<HTMLInputElement>(null)
  const addAll = async (chosen: readonly File[]) => {
    // Each file is settled before the next begins, so a file chosen together with its own copy can
    // be recognised as a duplicate by the second `add`.
    for (const file of chosen) {
      // Null means that the file is new and was added. Failures become a text too, so one bad file
      // doesn't stop the rest: of three files with a duplicate in the middle, the first and third
      // are added and one toast appears.
      const message = await add(file)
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
  const open = async ({ name, read }: AttachedFile) => {
    // The content is read on the press, not when the list is drawn.
    const file = await read()
    if (file) await openFile(file, name)
    else sayMissingFile(name)
  }
  // With `isSingle` the button and its picker go once a file is attached, and return when it is
  // removed.
  return (
    <div>
      {files.map((file) => (
        <p key={file.id} className="line">
          <span className="clip grow">
            <Button variant="link" onClick={() => void open(file)}>
              {file.name}
            </Button>
          </span>
          <IconButton
            icon={Trash2}
            size="sm"
            label={t('banking.files.remove', 'Remove receipt')}
            onClick={oncePerPress(() => {
              // One text serves twice: it describes the change to `remove` and is shown with the
              // offer to undo it.
              const message = t('banking.files.removed', 'Receipt removed')
              offerUndo(message, file.remove(message))
            })}
          />
        </p>
      ))}
      {(!isSingle || !files.length) && (
        <>
          <Button size="sm" variant="quiet" icon={Paperclip} onClick={() => picker.current?.click()}>
            {t('banking.files.add', 'Attach receipt')}
          </Button>
          <FileInput
            ref={picker}
            label={t('banking.files.add', 'Attach receipt')}
            accept="image/*,.pdf"
            multiple={!isSingle}
            onChoose={(_, chosen) => void addAll(chosen)}
          />
        </>
      )}
    </div>
  )
}
