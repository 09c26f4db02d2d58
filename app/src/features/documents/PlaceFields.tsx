import { getDocumentTypes } from '@/data/documents'
import type { DocumentFolder } from '@/data/records/project-sections/documents'
import { type Translate, useTranslation } from '@/i18n'
import { Select } from '@/shared/components'
import './PlaceFields.css'

/** The name of a type in the language of the screen. */
export function typeName(t: Translate, type: string): string {
  const names: Record<string, string> = {
    quote: t('documents.types.quote', 'Rental Quote'),
    delivery_note: t('documents.types.delivery_note', 'Delivery Note'),
    script: t('documents.types.script', 'Script'),
    expose: t('documents.types.expose', 'Exposé'),
    call_sheet: t('documents.types.call_sheet', 'Call Sheet'),
    crew_list: t('documents.types.crew_list', 'Crew List'),
    location_scout: t('documents.types.location_scout', 'Location Scout'),
    insurance: t('documents.types.insurance', 'Insurance'),
    contract: t('documents.types.contract', 'Contract'),
    permit: t('documents.types.permit', 'Permit'),
    storyboard: t('documents.types.storyboard', 'Storyboard'),
    shot_list: t('documents.types.shot_list', 'Shot List'),
    moodboard: t('documents.types.moodboard', 'Moodboard'),
    budget_sheet: t('documents.types.budget_sheet', 'Budget Sheet'),
    rental_list: t('documents.types.rental_list', 'Rental List'),
    other: t('documents.types.other', 'Other'),
  }
  return names[type] ?? type
}

interface PlaceFieldsProps {
  documentType: string
  folderId: string
  folders: readonly DocumentFolder[]
  onType: (type: string) => void
  onFolder: (id: string) => void
}

const top = '-'

/** What a document is, and where it lies. */
export function PlaceFields({ documentType, folderId, folders, onType, onFolder }: PlaceFieldsProps) {
  const { t } = useTranslation()
  return (
    <div className="document-place">
      <Select
        label={t('documents.type', 'Kind')}
        value={documentType}
        onChange={onType}
        options={getDocumentTypes().map(({ type }) => ({ value: type, label: typeName(t, type) }))}
      />
      {folders.length > 0 && (
        <Select
          label={t('documents.folder', 'Folder')}
          value={folderId || top}
          onChange={(id) => onFolder(id === top ? '' : id)}
          options={[
            { value: top, label: t('documents.noFolder', 'No folder') },
            ...folders.map(({ id, name }) => ({ value: id, label: name })),
          ]}
        />
      )}
    </div>
  )
}
