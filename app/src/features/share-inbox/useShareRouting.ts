import { useMemo } from 'react'
import { useProjectsToChange } from '@/core/collab'
import { stampUnowned } from '@/core/companies/scopeNow'
import { readSupplierInvoice } from '@/core/e-invoices'
import { keepGearPhoto, sendGearPhotos } from '@/core/owned-gear/photos'
import { createProject, findProject } from '@/core/projects'
import { getLoaded, loadRecords, updateRecord, updateRecords, useRecords } from '@/core/records'
import { whenSaved } from '@/core/state'
import { actingUid } from '@/data/auth'
import { setPendingBriefImport } from '@/data/day-briefs'
import { type Expense, expenses } from '@/data/records/expenses'
import { ownedGear } from '@/data/records/ownedGear'
import { sharedDocuments } from '@/data/records/sharedDocuments'
import {
  deferToInbox,
  routeSharedFile,
  type ShareCategory,
  type ShareHandles,
  type StagedFile,
  shareCategories,
} from '@/data/share'
import { useAuthContext } from '@/shared/contexts/appContexts'
import { useHasPage } from '@/shared/contexts/registries'
import { eventBus } from '@/shared/services/eventBus'
import type { Choice } from './categories'
import { removeWaitingFile, type WaitingFile } from './waitingFiles'

const quietly = { isAutomatic: true }

/** New ones belong to the company whose books are open, unless their invoice names another one. */
function inOpenBooks(before: readonly Expense[], after: readonly Expense[]): readonly Expense[] {
  const known = new Set(before)
  return after.map((one) => (known.has(one) ? one : stampUnowned(one)))
}

/** Brings shared files to where they belong. `onGo` opens a place of the application. */
export function useShareRouting(onGo: (path: string) => void) {
  const uid = useAuthContext().auth.user?.uid ?? null
  const hasExpenses = useHasPage('/accounting/expenses')
  const hasOwnedGear = useHasPage('/owned-gear')
  const toChange = useProjectsToChange()
  const gear = useRecords(ownedGear)

  const actions = useMemo(() => {
    const handles: ShareHandles = {
      currentUid: actingUid(),
      setExpenses: async (update) => {
        await loadRecords(expenses)
        updateRecords(expenses, (all) => inOpenBooks(all, update(all)), quietly)
        await whenSaved()
      },
      readInvoice: readSupplierInvoice('share'),
      uploadGearImage: async (file) => {
        const kept = await keepGearPhoto(file)
        if ('problem' in kept) throw new Error(`The photo was not kept: ${kept.problem}`)
        return kept.reference
      },
      updateOwnedItem: async (id, fields) => {
        updateRecord(ownedGear, id, fields)
        await whenSaved()
        void sendGearPhotos()
      },
      createProject,
      requestBriefImport({ projectId, file }) {
        const project = findProject(projectId)
        if (!project || project.deletedAt) throw new Error('The project was deleted meanwhile')
        setPendingBriefImport(projectId, file)
        eventBus.publish('brief-import:requested')
        onGo(`/project/${projectId}?tab=call-sheets`)
      },
    }
    const isStanding: Record<ShareCategory, boolean> = {
      receipt: hasExpenses,
      bill: hasExpenses,
      callSheet: true,
      gearPhoto: hasOwnedGear && Boolean(handles.uploadGearImage),
    }
    return {
      ready: Boolean(uid),
      standing: shareCategories.filter((category) => isStanding[category]),
      /** False where the file can't be had now. The file leaves the inbox once its new place is saved. */
      async routeFile(file: WaitingFile, { category, target }: Choice): Promise<boolean> {
        const blob = await file.read()
        if (!blob) return false
        let stop = () => {}
        const stagedFile = { ...file, blob }
        if (category === 'callSheet') {
          const requestBriefImport: ShareHandles['requestBriefImport'] = (request) => {
            // Until somebody has saved the brief, the sheet stays where it is.
            stop = eventBus.subscribe('brief-import:saved', ({ file: saved }) => {
              if (saved !== request.file) return
              stop()
              void whenSaved().then(() => removeWaitingFile(file.id))
            })
            return handles.requestBriefImport?.(request)
          }
          await routeSharedFile({ stagedFile, category, target, handles: { ...handles, requestBriefImport } })
          return true
        }
        await loadRecords(expenses)
        await routeSharedFile({
          stagedFile,
          category,
          target,
          handles: { ...handles, expenses: getLoaded(expenses) },
        })
        await removeWaitingFile(file.id)
        return true
      },
      deferToInbox: (files: readonly StagedFile[]) =>
        deferToInbox(files, {
          uid,
          setSharedDocuments: async (update) => {
            updateRecords(sharedDocuments, update, quietly)
            await whenSaved()
          },
        }),
    }
  }, [uid, hasExpenses, hasOwnedGear, onGo])
  return { ...actions, projects: toChange, ownedGear: gear }
}

export type ShareRouting = ReturnType<typeof useShareRouting>
