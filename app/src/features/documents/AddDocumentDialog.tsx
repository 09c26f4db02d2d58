import { useState } from 'react'
import { createLinkRecord, findLinkProblem, type LinkProblem } from '@/data/documents'
import { acceptedDocuments } from '@/data/documents/services/documentFiles'
import { type Translate, useTranslation } from '@/i18n'
import { Button, Dialog, FileUploader, Segmented, TextField } from '@/shared/components'
import { useAuthContext } from '@/shared/contexts/appContexts'
import { PlaceFields } from './PlaceFields'
import type { ProjectDocuments } from './useProjectDocuments'

const linkMessage = (t: Translate, problem: LinkProblem): string =>
  ({
    'scheme-not-allowed': t('documents.link.errorScheme', 'Only http and https links can be added.'),
    empty: t('documents.link.errorEmpty', 'Enter a link address.'),
    'too-long': t('documents.link.errorTooLong', 'That link is too long.'),
    unparseable: t('documents.link.errorInvalid', 'That does not look like a valid link.'),
  })[problem]

interface AddDocumentDialogProps {
  papers: ProjectDocuments
  folderId: string
  onClose: () => void
}

/** Files are stored as soon as they are chosen; a link needs its address. */
export function AddDocumentDialog({ papers, folderId: firstFolder, onClose }: AddDocumentDialogProps) {
  const { t } = useTranslation()
  const { user } = useAuthContext().auth
  const [kind, setKind] = useState<'file' | 'link'>('file')
  const [documentType, setDocumentType] = useState('other')
  const [folderId, setFolderId] = useState(firstFolder)
  const [url, setUrl] = useState('')
  const [name, setName] = useState('')
  const [problem, setProblem] = useState<LinkProblem | null>(null)
  const place = { documentType, folderId }

  const addLink = () => {
    const found = findLinkProblem(url)
    setProblem(found)
    if (found) return
    papers.addLink(createLinkRecord({ ...place, url, name, uploadedBy: user?.uid }))
    onClose()
  }
  return (
    <Dialog
      isOpen
      title={t('documents.add', 'Add document')}
      onClose={onClose}
      onSubmit={kind === 'link' ? addLink : undefined}
      actions={
        <>
          <Button onClick={onClose}>{t('ui.cancel', 'Cancel')}</Button>
          {kind === 'link' && (
            <Button variant="primary" type="submit">
              {t('documents.link.add', 'Add link')}
            </Button>
          )}
        </>
      }
    >
      <Segmented
        label={t('documents.add', 'Add document')}
        value={kind}
        onChange={setKind}
        segments={[
          { value: 'file', label: t('documents.file', 'File') },
          { value: 'link', label: t('documents.link.name', 'Link') },
        ]}
      />
      <PlaceFields {...place} folders={papers.folders} onType={setDocumentType} onFolder={setFolderId} />
      {kind === 'file' ? (
        <FileUploader
          multiple
          accept={acceptedDocuments}
          hint={t('documents.limit', 'PDF, pictures, Word and text, up to 10 MB each')}
          onFiles={(files) => {
            void papers.addFiles(files, place)
            onClose()
          }}
        />
      ) : (
        <>
          <TextField
            label={t('documents.link.address', 'Address')}
            type="url"
            inputMode="url"
            placeholder="https://"
            value={url}
            error={problem && linkMessage(t, problem)}
            onChange={(text) => {
              setUrl(text)
              setProblem(null)
            }}
          />
          <TextField label={t('documents.name', 'Name')} value={name} onChange={setName} />
        </>
      )}
    </Dialog>
  )
}
