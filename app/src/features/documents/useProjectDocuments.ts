import { useMemo, useState } from 'react'
import { keepDocument } from '@/core/documents'
import { findProject, hasChanged, updateProject, useProject } from '@/core/projects'
import { forgetStep, inOneStep, takeBackStep } from '@/core/records'
import { whenSaved } from '@/core/state'
import { deleteCloudCopies, queueCloudCopy } from '@/data/documents/services/cloudCopies'
import { DocumentError, deleteFromLocalStorage } from '@/data/documents/services/documentFiles'
import { deleteDocument, uploadNewVersion } from '@/data/documents/services/projectDocumentService'
import type { DocumentFolder, ProjectDocument } from '@/data/records/project-sections/documents'
import { useTranslation } from '@/i18n'
import { useAuthContext } from '@/shared/contexts/appContexts'
import { useDocumentFailure } from '@/shared/hooks/storage/useDocumentFailure'
import { showToast, whenToastLeaves } from '@/shared/services/showToast'
import { generateId } from '@/shared/utils/generateId'

const noDocuments: readonly ProjectDocument[] = []
const noFolders: readonly DocumentFolder[] = []

interface Place {
  documentType: string
  folderId: string
}

/** The papers of a project. Undo can't bring files back: only a deletion is one of its steps, and only until they go. */
export function useProjectDocuments(projectId: string) {
  const { t } = useTranslation()
  const failureText = useDocumentFailure()
  const { user } = useAuthContext().auth
  const project = useProject(projectId)
  const [isBusy, setIsBusy] = useState(false)

  const actions = useMemo(() => {
    const uploadedBy = user?.uid ?? ''
    const current = () => findProject(projectId)?.documents ?? noDocuments
    const change = (update: (documents: readonly ProjectDocument[]) => readonly ProjectDocument[]) =>
      updateProject(projectId, (latest) => ({ ...latest, documents: [...update(latest.documents ?? [])] }), {
        skipHistory: true,
      })
    const changeFolders = (update: (folders: readonly DocumentFolder[]) => readonly DocumentFolder[]) =>
      updateProject(
        projectId,
        (latest) => ({ ...latest, documentFolders: [...update(latest.documentFolders ?? [])] }),
        { skipHistory: true },
      )
    const fail = (error: unknown, name: string) =>
      showToast({ type: 'error', message: failureText(error, name), duration: 8000 })

    return {
      async addFiles(files: readonly File[], { documentType, folderId }: Place) {
        setIsBusy(true)
        for (const file of files) {
          try {
            await keepDocument(projectId, file, { documentType, folderId, uploadedBy })
          } catch (error) {
            fail(error, file.name)
          }
        }
        setIsBusy(false)
      },
      async addVersion(id: string, file: File) {
        setIsBusy(true)
        try {
          const before = current().find((document) => document.id === id)
          const next = (await uploadNewVersion(current(), id, file, projectId, uploadedBy)).find(
            (document) => document.id === id,
          ) as ProjectDocument
          if (!current().some((document) => document.id === id)) {
            await deleteFromLocalStorage(next.file_path ?? '', projectId)
            throw new DocumentError('missing', 'Deleted meanwhile')
          }
          const copy = await queueCloudCopy(next, projectId)
          const hasNew = hasChanged(projectId, () =>
            change((documents) =>
              documents.map((document) => (document.id === id ? { ...next, ...copy } : document)),
            ),
          )
          // The older files are still the ones that the project names.
          if (!hasNew) throw new DocumentError('readOnly', 'The project took no new version')
          const kept = new Set(next.versions?.map(({ file_path }) => file_path))
          const dropped = (before?.versions ?? []).flatMap(({ file_path }) =>
            kept.has(file_path) ? [] : file_path,
          )
          await whenSaved()
          for (const path of dropped) await deleteFromLocalStorage(path, projectId)
          if (before) await deleteCloudCopies(before, projectId, dropped)
        } catch (error) {
          fail(error, file.name)
        }
        setIsBusy(false)
      },
      addLink: (link: ProjectDocument) => change((documents) => [...documents, link]),
      edit: (id: string, fields: Partial<ProjectDocument>) =>
        change((documents) =>
          documents.map((document) => (document.id === id ? { ...document, ...fields } : document)),
        ),
      /** The files go once nobody can take it back any more. */
      async remove(document: ProjectDocument) {
        if (!current().some(({ id }) => id === document.id)) return
        const message = t('documents.deleted', '{name} deleted', { name: document.file_name })
        const changes = inOneStep(
          () => change((documents) => documents.filter(({ id }) => id !== document.id)),
          { description: message },
        )
        if (!changes.length) return
        const toast = showToast({
          type: 'success',
          message,
          duration: 6000,
          action: { label: t('actions.undo', 'Undo'), onClick: () => takeBackStep(changes) },
        })
        if (document.kind === 'link') return
        await whenToastLeaves(toast)
        await whenSaved()
        // Taken back, or needed by somebody who has edited it at that moment.
        if (current().some(({ id }) => id === document.id)) return
        forgetStep(changes)
        await deleteDocument([document], document.id, projectId)
        await deleteCloudCopies(document, projectId)
      },
      addFolder: (name: string) => changeFolders((folders) => [...folders, { id: generateId(), name }]),
      renameFolder: (id: string, name: string) =>
        changeFolders((folders) =>
          folders.map((folder) => (folder.id === id ? { ...folder, name } : folder)),
        ),
      /** The folder's documents stay, on the top level. */
      removeFolder(id: string) {
        change((documents) =>
          documents.map((document) =>
            document.folder_id === id ? { ...document, folder_id: '' } : document,
          ),
        )
        changeFolders((folders) => folders.filter((folder) => folder.id !== id))
      },
    }
  }, [projectId, t, user, failureText])

  return {
    documents: project?.documents ?? noDocuments,
    folders: project?.documentFolders ?? noFolders,
    isBusy,
    ...actions,
  }
}

export type ProjectDocuments = ReturnType<typeof useProjectDocuments>
