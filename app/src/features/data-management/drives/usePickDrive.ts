import {
  keepDirectory,
  type Place,
  permitDirectory,
  replaceDirectory,
  updateDataProject,
} from '@/core/data-management'
import { offloadLimits } from '@/data/data-management'
import { hasDesktopVolumes } from '@/data/desktopShell'
import type { DataProject } from '@/data/records/dataProjects'
import { useTranslation } from '@/i18n'
import { showToast } from '@/shared/services/showToast'
import { generateId } from '@/shared/utils/generateId'
import { nowIso } from '@/shared/utils/plain'
import type { Drive } from './useDrives'
import { askForVolume } from './volumeRequest'

type Picker = (options: { id: string; mode: 'read' | 'readwrite' }) => Promise<FileSystemDirectoryHandle>

/** Asks for a folder. Answers nothing when somebody closes the picker. */
export async function pickDirectory(
  id: 'card' | 'drive',
  mode: 'read' | 'readwrite',
): Promise<FileSystemDirectoryHandle | undefined> {
  const picker = (window as unknown as { showDirectoryPicker: Picker }).showDirectoryPicker
  try {
    return await picker({ id: `kelvora-${id}`, mode })
  } catch (error) {
    if ((error as Error).name === 'AbortError') return undefined
    throw error
  }
}

/** Asks for a place to copy from or to. */
export const pickPlace = (id: 'card' | 'drive', mode: 'read' | 'readwrite'): Promise<Place | undefined> =>
  hasDesktopVolumes() ? askForVolume(id) : pickDirectory(id, mode)

const liesIn = async (outer: Place, inner: Place) => (await outer.resolve(inner).catch(() => null)) !== null

/**
 * The drive of a production that another computer knows, and that is picked here for the first time: two entries for it
 * would make two copies of one. "Shuttle 2" may be the second drive named "Shuttle".
 */
export function findUnseenDrive<Known extends Pick<Drive, 'handle' | 'label'>>(
  drives: readonly Known[],
  name: string,
): Known | undefined {
  const unseen = drives.filter(({ handle }) => !handle)
  return (
    unseen.find(({ label }) => label === name) ??
    unseen.find(({ label }) => label.replace(/ \d+$/, '') === name)
  )
}

/** Adds drives to a production, and finds them again when their folder has moved. */
export function usePickDrive(dataProject: DataProject | undefined, drives: readonly Drive[]) {
  const { t } = useTranslation()
  const refuse = (message: string) => void showToast({ type: 'warning', message })

  async function pick(others: readonly Drive[]) {
    const handle = await pickPlace('drive', 'readwrite').catch(() => {
      refuse(t('dataManagement.drives.pickFailed', 'This folder can’t be used. Choose another one.'))
      return undefined
    })
    if (!handle) return undefined
    for (const other of others) {
      if (other.handle && ((await liesIn(other.handle, handle)) || (await liesIn(handle, other.handle)))) {
        refuse(
          t(
            'dataManagement.drives.samePlace',
            'That is on {drive} already. A second copy belongs on another drive.',
            { drive: other.label },
          ),
        )
        return undefined
      }
    }
    return (await permitDirectory(handle, 'readwrite')) ? handle : undefined
  }

  async function addDrive(): Promise<void> {
    if (!dataProject || dataProject.drives.length >= offloadLimits.drives) return
    const handle = await pick(drives)
    if (!handle) return
    const unseen = findUnseenDrive(drives, handle.name)
    if (unseen) {
      await replaceDirectory(unseen.handleId, handle)
      return
    }
    const handleId = await keepDirectory(handle)
    const names = dataProject.drives.map(({ label }) => label)
    let label = handle.name || t('dataManagement.drives.one', 'Drive')
    for (let count = 2; names.includes(label); count++) label = `${handle.name} ${count}`
    updateDataProject(dataProject.id, {
      drives: [...dataProject.drives, { id: generateId(), handleId, label, addedAt: nowIso() }],
    })
  }

  /** Picks a known drive again that has another path now, or is at another computer. */
  async function pickAgain(drive: Drive): Promise<void> {
    const handle = await pick(drives.filter(({ handleId }) => handleId !== drive.handleId))
    if (handle) await replaceDirectory(drive.handleId, handle)
  }
  return { addDrive, pickAgain }
}
