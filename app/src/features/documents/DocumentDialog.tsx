import { Download } from 'lucide-react'
import { useState } from 'react'
import type { ProjectDocument } from '@/data/records/project-sections/documents'
import { useTranslation } from '@/i18n'
import { Button, Dialog, IconButton, TextArea, TextField } from '@/shared/components'
import { formatDate } from '@/shared/utils/dates'
import { formatFileSize } from '@/shared/utils/fileSize'
import { downloadDocument } from './openDocument'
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
  const [name, setName] = useState(document.file_name)
  const [documentType, setDocumentType] = useState(document.document_type)
  const [folderId, setFolderId] = useState(document.folder_id ?? '')
  const [notes, setNotes] = useState(document.notes ?? '')
  const versions = document.versions ?? []
  return (
    <Dialog
      isOpen
      title={t('documents.edit', 'Edit document')}
      onClose={onClose}
      onSubmit={() => {
        papers.edit(document.id, {
          file_name: name.trim() || document.file_name,
          document_type: documentType,
          folder_id: folderId,
          notes: notes.trim(),
        })
        onClose()
      }}
      actions={
        <>
          <Button onClick={onClose}>{t('ui.cancel', 'Cancel')}</Button>
          <Button variant="primary" type="submit">
            {t('documents.save', 'Save')}
          </Button>
        </>
      }
    >
      <TextField label={t('documents.name', 'Name')} value={name} onChange={setName} />
      <PlaceFields
        {...{ documentType, folderId }}
        folders={papers.folders}
        onType={setDocumentType}
        onFolder={setFolderId}
      />
      <TextArea label={t('documents.notes', 'Notes')} value={notes} onChange={setNotes} />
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
    </Dialog>
  )
}
