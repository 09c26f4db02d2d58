/*
 * Adds files or a link to a project's documents. One draft holds the kind and folder of the
 * document for both ways, so switching between file and link keeps them. A link goes through the
 * form: its address is checked, a record is made and `papers.addLink` receives it. Files bypass
 * the form's save and go to `papers.addFiles` with the chosen place.
 */
import { useState } from 'react'
import { createLinkRecord, findLinkProblem, type LinkProblem } from '@/data/documents'
import { acceptedDocuments } from '@/data/documents/services/documentFiles'
import { type Translate, useTranslation } from '@/i18n'
import { FileUploader, FormDialog, Segmented, TextField } from '@/shared/components'
import { useAuthContext } from '@/shared/contexts/appContexts'
import { useDraft } from '@/shared/hooks/forms/useDraft'
import { PlaceFields } from './PlaceFields'
import type { ProjectDocuments } from './useProjectDocuments'

/**
 * Builds the messages of all four problems and picks one by its key, so a new kind of
 * `LinkProblem` needs an entry here.
 */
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
  onAdded: () => void
  onClose: () => void
}

/** Files are stored as soon as they are chosen; a link needs its address. */
export function AddDocumentDialog({
  papers,
  folderId: firstFolder,
  onAdded,
  onClose,
}: AddDocumentDialogProps) {
  const { t } = useTranslation()
  const { user } = useAuthContext().auth
  // Kept outside the draft, because it decides only which fields are shown and is not part of the
  // record.
  const [kind, setKind] = useState<'file' | 'link'>('file')
  const form = useDraft(
    { documentType: 'other', folderId: firstFolder, url: '', name: '' },
    {
      name: 'documentLink',
      check: ({ url }) => {
        // Without a problem the falsy result is passed on as it is, and the address has no
        // message.
        const problem = findLinkProblem(url)
        return { url: problem && linkMessage(t, problem) }
      },
      save: (_, link) => {
        // Takes the second argument, the whole set of values: a new record also needs those nobody
        // touched, such as the type "other". The uploader is undefined when no user is there.
        papers.addLink(createLinkRecord({ ...link, uploadedBy: user?.uid }))
        onAdded()
      },
    },
  )
  const { documentType, folderId } = form.values
  // Read from the draft at each drawing, so files get the type and folder selected at the moment
  // they are chosen.
  const place = { documentType, folderId }
  return (
    <FormDialog
      form={form}
      action={kind === 'link' ? t('documents.link.add', 'Add link') : null}
      title={t('documents.add', 'Add document')}
      onClose={onClose}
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
      <PlaceFields
        {...place}
        folders={papers.folders}
        onType={(type) => form.set({ documentType: type })}
        onFolder={(id) => form.set({ folderId: id })}
      />
      {kind === 'file' ? (
        <FileUploader
          multiple
          accept={acceptedDocuments}
          hint={t('documents.limit', 'PDF, pictures, Word and text, up to 10 MB each')}
          onFiles={(files) => {
            // The promise is not awaited: the dialog reports and closes at once, while the files
            // may still be on their way.
            void papers.addFiles(files, place)
            onAdded()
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
            {...form.field('url')}
          />
          <TextField label={t('documents.name', 'Name')} {...form.field('name')} />
        </>
      )}
    </FormDialog>
  )
}
