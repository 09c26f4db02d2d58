/*
 * Renders one shared file with its picture, name and details, the categories it can have and,
 * where needed, the field for its project or gear. The row keeps no choice of its own: presses go
 * up through onChoose and come back as the choice prop. The content of the file is read only when
 * somebody opens it or hands it to the PDF tools.
 */
import { Wrench } from 'lucide-react'
import { classifySharedFile, safeMimeType } from '@/data/share'
import { type Translate, useTranslation } from '@/i18n'
import { Combobox, DeleteButton, IconButton } from '@/shared/components'
import { sayMissingFile } from '@/shared/components/documents/sayMissingFile'
import { useGearTitle } from '@/shared/hooks/device/useGearTitle'
import { setPendingFile } from '@/shared/services/pendingFile'
import { formatDate } from '@/shared/utils/dates'
import { formatFileSize } from '@/shared/utils/fileSize'
import { openFile } from '@/shared/utils/io/openFile'
import { type Choice, categoriesFor, categoryIcons, categoryName } from './categories'
import { FilePicture } from './FilePicture'
import { ShareTargetProjectPicker } from './ShareTargetProjectPicker'
import type { ShareRouting } from './useShareRouting'
import type { WaitingFile } from './waitingFiles'
import './SharedFileRow.css'

/**
 * Names the kind of file for the line below its name. There is no default on purpose of the return
 * type: a new kind without a case here fails the type check. PDF and ZIP read the same in every
 * language and skip the translation.
 */
function kindName(t: Translate, { name, mimeType }: WaitingFile): string {
  switch (classifySharedFile(name, mimeType)) {
    case 'image':
      return t('shareInbox.kind.image', 'Photo')
    case 'pdf':
      return 'PDF'
    case 'invoice':
      return t('shareInbox.kind.invoice', 'E-invoice')
    case 'archive':
      return 'ZIP'
    case 'unknown':
      return t('shareInbox.kind.unknown', 'File')
  }
}

interface SharedFileRowProps {
  file: WaitingFile
  choice: Choice | undefined
  routing: ShareRouting
  /** Says when the file came, which matters in the inbox. */
  showsDay?: boolean
  /**
   * Undefined takes the choice back. A choice replaces the earlier one as a whole, so a target
   * that should stay has to be passed along.
   */
  onChoose: (id: string, choice: Choice | undefined) => void
  onRemove: (file: WaitingFile) => void
  /** Called once the tools have the file; only the inbox needs it. */
  onOpenTools?: () => void
}

/** A file that was shared with the application, and what it is. */
export function SharedFileRow({
  file,
  choice,
  routing,
  showsDay,
  onChoose,
  onRemove,
  onOpenTools,
}: SharedFileRowProps) {
  const { t, locale } = useTranslation()
  // The details come from the waiting entry itself, so the row can be drawn before the content is
  // read.
  const { id, name, mimeType, size, receivedAt } = file
  const { projects, ownedGear, standing } = routing
  const titleOf = useGearTitle()
  // Answers null after telling the person that the content is missing, so callers just stop and
  // need no message of their own. The File gets its type from safeMimeType and not straight from
  // the entry.
  const read = async () => {
    const blob = await file.read()
    if (blob) return new File([blob], name, { type: safeMimeType(name, mimeType) })
    sayMissingFile(name)
    return null
  }
  const open = async () => {
    const found = await read()
    if (found) await openFile(found, name)
  }
  // The file has to be handed over before onOpenTools runs, since that leaves for the page of the
  // tools. Without a file the person stays here.
  const openTools = async () => {
    const found = await read()
    if (!found) return
    setPendingFile(found, '', name)
    onOpenTools?.()
  }
  // A target is either a project or a piece of gear. The fields below tell them apart by the
  // property they carry, 'kind' or 'itemId', and show nothing chosen for the other sort.
  const target = choice?.target
  return (
    <li className="shared-file">
      <FilePicture file={file} />
      <div className="words">
        <button type="button" className="name clip" onClick={() => void open()}>
          {name}
        </button>
        <small className="muted">
          {[
            kindName(t, file),
            formatFileSize(size, locale),
            showsDay && formatDate(new Date(receivedAt).toISOString()),
          ]
            .filter(Boolean)
            .join(', ')}
        </small>
      </div>
      <div className="actions">
        {onOpenTools && classifySharedFile(name, mimeType) === 'pdf' && (
          <IconButton
            icon={Wrench}
            label={t('pdfTools.openWith', 'Open with a PDF tool')}
            onClick={() => void openTools()}
          />
        )}
        <DeleteButton
          label={t('shareInbox.delete', 'Delete {file}', { file: name })}
          onDelete={() => onRemove(file)}
        />
      </div>
      <div className="choices">
        {categoriesFor(file, standing).map((category) => {
          const Icon = categoryIcons[category]
          // Pressing the chosen category again clears it, and pressing another one passes the
          // category alone. A project picked for a call sheet is therefore gone after a switch to
          // receipt and back.
          const isChosen = choice?.category === category
          return (
            <button
              key={category}
              type="button"
              className="choice"
              aria-pressed={isChosen}
              onClick={() => onChoose(id, isChosen ? undefined : { category })}
            >
              <Icon />
              {categoryName(t, category)}
            </button>
          )
        })}
        {choice?.category === 'callSheet' && (
          <ShareTargetProjectPicker
            t={t}
            projects={projects}
            value={target && 'kind' in target ? target : null}
            onChange={(next) => onChoose(id, { ...choice, target: next })}
          />
        )}
        {choice?.category === 'gearPhoto' && (
          <Combobox
            aria-label={t('shareInbox.target.gear', 'Find owned gear')}
            placeholder={t('shareInbox.target.gear', 'Find owned gear')}
            value={target && 'itemId' in target ? target.itemId : null}
            onChange={(itemId) => onChoose(id, { ...choice, ...(itemId && { target: { itemId } }) })}
            options={ownedGear.map((item) => ({ value: item.id, label: titleOf(item) || item.id }))}
          />
        )}
      </div>
    </li>
  )
}
