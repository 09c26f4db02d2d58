/*
 * Draws the controls that narrow a list of documents, and holds no state itself. The values come
 * from `filter`, and each control reports only its own field through `onChange`, so the owner has
 * to merge that into the rest. The selects appear only where there is something to choose.
 */
import type { DocumentFolder, ProjectDocument } from '@/data/records/project-sections/documents'
import { useTranslation } from '@/i18n'
import { SearchField, Select } from '@/shared/components'
import { type DocumentFilter, withoutFolder } from './narrowDocuments'
import { typeName } from './PlaceFields'
import './DocumentFilters.css'

interface DocumentFiltersProps {
  filter: DocumentFilter
  documents: readonly ProjectDocument[]
  folders: readonly DocumentFolder[]
  onChange: (change: Partial<DocumentFilter>) => void
}

/** Finds a document among many: by words, kind and folder. */
export function DocumentFilters({ filter, documents, folders, onChange }: DocumentFiltersProps) {
  const { t } = useTranslation()
  // Kinds come from the documents given, each once and in the order of first appearance: pdf,
  // image, pdf gives two options. With a single kind the select is left out, as it could not
  // narrow anything.
  const types = [...new Set(documents.map(({ document_type }) => document_type))]
  // An empty value stands for no restriction. Documents without a folder therefore need a value of
  // their own, `withoutFolder`, or they could not be told from "All folders".
  return (
    <div className="document-filters">
      <SearchField
        className="grow basis-56"
        label={t('documents.search.label', 'Search names and notes')}
        value={filter.query}
        onChange={(query) => onChange({ query })}
      />
      {types.length > 1 && (
        <Select
          isView
          aria-label={t('documents.search.type', 'Kind')}
          value={filter.type}
          options={[
            { value: '', label: t('documents.search.allTypes', 'All kinds') },
            ...types.map((type) => ({ value: type, label: typeName(t, type) })),
          ]}
          onChange={(type) => onChange({ type })}
        />
      )}
      {folders.length > 0 && (
        <Select
          isView
          aria-label={t('documents.search.folder', 'Folder')}
          value={filter.folder}
          options={[
            { value: '', label: t('documents.search.allFolders', 'All folders') },
            ...folders.map(({ id, name }) => ({ value: id, label: name })),
            { value: withoutFolder, label: t('documents.noFolder', 'No folder') },
          ]}
          onChange={(folder) => onChange({ folder })}
        />
      )}
    </div>
  )
}
