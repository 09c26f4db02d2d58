import { useMemo, useState } from 'react'
import { findProject, updateProject, useProject } from '@/core/projects'
import { whenSaved } from '@/core/state'
import { deleteCloudCopies, queueCloudCopy } from '@/data/documents/services/cloudCopies'
import { DocumentError, deleteFromLocalStorage } from '@/data/documents/services/documentFiles'
import {
  addDocument,
  deleteDocument,
  uploadNewVersion,
} from '@/data/documents/services/projectDocumentService'
import type { DocumentFolder, ProjectDocument } from '@/data/records/project-sections/documents'
import { type Translate, useTranslation } from '@/i18n'
import { useAuthContext } from '@/shared/contexts/appContexts'
import { useFileFailure } from '@/shared/hooks/storage/useFileFailure'
import { showToast, whenToastLeaves } from '@/shared/services/showToast'
import { generateId } from '@/shared/utils/generateId'

const noDocuments: readonly ProjectDocument[] = []
const noFolders: readonly DocumentFolder[] = []

function failureText(
  t: Translate,
  error: unknown,
  name: string,
  explain: (otherwise: string) => string,
): string {
  switch (error instanceof DocumentError ? error.reason : null) {
    case 'size':
      return t('documents.error.size', '{name} is too large. Files may have up to 10 MB.', { name })
    case 'type':
      return t(
        'documents.error.type',
        '{name} can’t be stored. Use a PDF, a picture, a Word file or a text.',
        {
          name,
        },
      )
    case 'missing':
      return t('documents.error.gone', 'Somebody has deleted this document meanwhile.')
    default:
      return explain(
        t('documents.error.notStored', '{name} was not stored. Free some space and try again.', { name }),
      )
  }
}

interface Place {
  documentType: string
  folderId: string
}

/** The papers of a project. Their files can't come back with Undo, so no edit here is one of its steps. */
export function useProjectDocuments(projectId: string) {
  const { t } = useTranslation()
  const explain = useFileFailure()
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
      showToast({ type: 'error', message: failureText(t, error, name, explain), duration: 8000 })

    return {
      async addFiles(files: readonly File[], { documentType, folderId }: Place) {
        setIsBusy(true)
        for (const file of files)
          try {
            const added = await addDocument(file, projectId, documentType, { folderId, uploadedBy })
            const copy = await queueCloudCopy(added, projectId)
            change((documents) => [...documents, { ...added, ...copy }])
          } catch (error) {
            fail(error, file.name)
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
          change((documents) =>
            documents.map((document) => (document.id === id ? { ...next, ...copy } : document)),
          )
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
        const place = current().findIndex(({ id }) => id === document.id)
        if (place < 0) return
        change((documents) => documents.filter(({ id }) => id !== document.id))
        let isBack = false
        const toast = showToast({
          type: 'success',
          message: t('documents.deleted', '{name} deleted', { name: document.file_name }),
          duration: 6000,
          action: {
            label: t('actions.undo', 'Undo'),
            onClick: () => {
              isBack = true
              change((documents) => documents.toSpliced(place, 0, document))
            },
          },
        })
        if (document.kind === 'link') return
        await whenToastLeaves(toast)
        await whenSaved()
        if (isBack) return
        await deleteDocument([document], document.id, projectId)
        await deleteCloudCopies(document, projectId)
      },
      addFolder: (name: string) => changeFolders((folders) => [...folders, { id: generateId(), name }]),
      renameFolder: (id: string, name: string) =>
        changeFolders((folders) =>
          folders.map((folder) => (folder.id === id ? { ...folder, name } : folder)),
        ),
      /** Its documents stay, on the top level. */
      removeFolder(id: string) {
        change((documents) =>
          documents.map((document) =>
            document.folder_id === id ? { ...document, folder_id: '' } : document,
          ),
        )
        changeFolders((folders) => folders.filter((folder) => folder.id !== id))
      },
    }
  }, [projectId, t, user, explain])

  return {
    documents: project?.documents ?? noDocuments,
    folders: project?.documentFolders ?? noFolders,
    isBusy,
    ...actions,
  }
}

export type ProjectDocuments = ReturnType<typeof useProjectDocuments>
