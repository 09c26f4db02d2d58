/*
 * Offers a button and a dialog that store a tool's result as a document of a project the user may
 * change. The list of projects is read anew at every render, so the choice is kept as an id and
 * looked up in that list each time. Saving hands the file to `keepDocument`, then reports success
 * or failure in a toast.
 */
import { FolderInput } from 'lucide-react'
import { useState } from 'react'
import { useNavigate } from 'react-router'
import { useProjectAccess, useProjectsToChange } from '@/core/collab'
import { keepDocument } from '@/core/documents'
import { useTranslation } from '@/i18n'
import { Button, Combobox, Dialog } from '@/shared/components'
import { useAuthContext } from '@/shared/contexts/appContexts'
import { useDocumentFailure } from '@/shared/hooks/storage/useDocumentFailure'
import { showToast } from '@/shared/services/showToast'

/** Puts a result among the papers of a project. */
export function SaveToProject({ blob, filename }: { blob: Blob; filename: string }) {
  const { t } = useTranslation()
  const navigate = useNavigate()
  const failureText = useDocumentFailure()
  const { user } = useAuthContext().auth
  const open = useProjectsToChange()
  const [isOpen, setIsOpen] = useState(false)
  const [chosen, setChosen] = useState<string | null>(null)
  const [isBusy, setIsBusy] = useState(false)
  // Somebody may lose the right to change it while this is open.
  const project = open.find(({ id }) => id === chosen)
  // Asked separately from the list, so that the field can say why a chosen project can't be saved
  // to.
  const { canEdit } = useProjectAccess(chosen ?? undefined)
  // An open dialog stays even when the last project drops out of the list; otherwise it would
  // vanish under the user's hands.
  if (!open.length && !isOpen) return null

  const untitled = t('project.untitled', 'Untitled project')
  const save = async () => {
    // Undefined while nothing is chosen, and again once the chosen project has left the list.
    if (!project) return
    setIsBusy(true)
    try {
      // A `File` doesn't take over the type of the blob it is made from, so the type is given
      // again.
      await keepDocument(project.id, new File([blob], filename, { type: blob.type }), {
        uploadedBy: user?.uid,
      })
      // Reached only when storing worked; after a failure the dialog stays open with the choice
      // intact.
      setIsOpen(false)
      showToast({
        type: 'success',
        message: t('pdfTools.saved', 'Saved to {project}', { project: project.name || untitled }),
        action: {
          label: t('documents.open', 'Open'),
          onClick: () => void navigate(`/project/${project.id}?tab=documents`),
        },
      })
    } catch (error) {
      showToast({ type: 'error', message: failureText(error, filename), duration: 8000 })
    }
    // The `catch` lets no storage error through, so the button is freed after success and failure
    // alike.
    setIsBusy(false)
  }
  const label = t('pdfTools.saveToProject', 'Save to project')
  return (
    <>
      <Button icon={FolderInput} onClick={() => setIsOpen(true)}>
        {label}
      </Button>
      {isOpen && (
        <Dialog
          isOpen
          title={label}
          onClose={() => setIsOpen(false)}
          onSubmit={() => void save()}
          actions={
            <>
              <Button onClick={() => setIsOpen(false)}>{t('ui.cancel', 'Cancel')}</Button>
              <Button variant="primary" type="submit" busy={isBusy} disabled={!project}>
                {t('ui.save', 'Save')}
              </Button>
            </>
          }
        >
          <Combobox
            label={t('pdfTools.project', 'Project')}
            value={chosen}
            onChange={setChosen}
            options={open.map(({ id, name }) => ({ value: id, label: name || untitled }))}
            error={
              canEdit
                ? undefined
                : t('sharing.readOnly.refused', 'You can read this project, but not change it.')
            }
          />
        </Dialog>
      )}
    </>
  )
}
