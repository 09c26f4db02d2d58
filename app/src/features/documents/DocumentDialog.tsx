/*
 * Edits the name, kind, folder and notes of one document and offers its versions for download. The
 * draft starts from the stored record, and its changes go to `papers.edit` under the document's
 * id. The list of versions stands apart from the draft: downloading one changes nothing in the
 * form.
 */
import { Download } from 'lucide-react'
import type { ProjectDocument } from '@/data/records/project-sections/documents'
import { useTranslation } from '@/i18n'
import { FormDialog, IconButton, TextArea, TextField } from '@/shared/components'
import { downloadDocument } from '@/shared/components/documents/openDocument'
import { useDraft } from '@/shared/hooks/forms/useDraft'
import { formatDate } from '@/shared/utils/dates'
import { formatFileSize } from '@/shared/utils/fileSize'
import { PlaceFields } from './PlaceFields'
import type { ProjectDocuments } from './useProjectDocuments'
import './DocumentDialog.css'

interface DocumentDialogProps {
  projectId: string
  papers: ProjectDocuments
  document: ProjectDocument
  onClose: () => void
}

/** What is known of a document, and its earlier versions. */
export function DocumentDialog({ projectId, papers, document, onClose }: DocumentDialogProps) {
  const { t, locale } = useTranslation()
  // Folder and notes may be missing in the record, while the fields need text, so both start as an
  // empty string.
  const form = useDraft(
    {
      file_name: document.file_name,
      document_type: document.document_type,
      folder_id: document.folder_id ?? '',
      notes: document.notes ?? '',
    },
    {
      name: `document:${document.id}`,
      // A document cannot lose its name: "   " typed over "plan.pdf" gives "plan.pdf" again. Notes
      // are trimmed too, but may end up empty.
      fieldsOf: (values) => ({
        ...values,
        file_name: values.file_name.trim() || document.file_name,
        notes: values.notes.trim(),
      }),
      // Receives the changes, unlike the dialog for new links, which uses the whole set of values.
      save: (changes) => papers.edit(document.id, changes),
    },
  )
  const { values, set } = form
  // A single version is the document itself, so the list appears from two on. It is drawn from a
  // reversed copy, which leaves the record's array alone: stored as 1, 2, 3, it shows 3, 2, 1.
  // Each download passes the current document with only `file_path` exchanged, so the other fields
  // are those of today.
  const versions = document.versions ?? []
  return (
    <FormDialog form={form} title={t('documents.edit', 'Edit document')} onClose={onClose}>
      <TextField label={t('documents.name', 'Name')} {...form.field('file_name')} />
      <PlaceFields
        documentType={values.document_type}
        folderId={values.folder_id}
        folders={papers.folders}
        onType={(document_type) => set({ document_type })}
        onFolder={(folder_id) => set({ folder_id })}
      />
      <TextArea label={t('documents.notes', 'Notes')} {...form.field('notes')} />
      {versions.length > 1 && (
        <section className="document-versions">
          <h3>{t('documents.versions', 'Versions')}</h3>
          <ul>
            {versions.toReversed().map(({ id, version, uploaded_at, file_size, file_path }) => (
              <li key={id}>
                <b>v{version}</b>
                <span className="grow muted">
                  {formatDate(uploaded_at)}, {formatFileSize(file_size, locale)}
                </span>
                <IconButton
                  icon={Download}
                  label={t('documents.downloadVersion', 'Download version {version}', { version })}
                  onClick={() => void downloadDocument(projectId, { ...document, file_path })}
                />
              </li>
            ))}
          </ul>
        </section>
      )}
    </FormDialog>
  )
}
