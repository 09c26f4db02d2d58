import { useMemo } from 'react'
import { copiedFolders, useFolderTemplates, useShootingDays } from '@/core/data-management'
import { useRecords } from '@/core/records'
import { buildDayFolders, type CopiedFolders } from '@/data/folder-templates'
import type { DataProject } from '@/data/records/dataProjects'
import { offloads } from '@/data/records/offloads'
import type { ShootingDay } from '@/data/records/shootingDays'
import { canCopyHere } from '../drives/canCopyHere'
import { keysOf } from '../drives/driveFolders'
import { useDrives } from '../drives/useDrives'

const noDrives: DataProject['drives'] = []

/** All that the steps of a shooting day show: its folders as they will be, and the drives as they are now. */
export function useOffloadDay(dataProject: DataProject | undefined, day: ShootingDay | undefined) {
  const days = useShootingDays(dataProject?.id ?? '')
  const templates = useFolderTemplates()
  const template = templates.find(({ id }) => id === day?.templateId)
  const tree = template?.tree
  const name = dataProject?.name ?? ''
  const copies = useRecords(offloads)
  // biome-ignore lint/correctness/useExhaustiveDependencies: where cards were copied to is read from the copies
  const copiedNow = useMemo(() => (day ? JSON.stringify(copiedFolders(day, days)) : ''), [day, days, copies])
  // It stays the same while a copy only goes on: other folders are a reason to look at all drives.
  const copied = useMemo<CopiedFolders | null>(() => (copiedNow ? JSON.parse(copiedNow) : null), [copiedNow])
  const folders = useMemo(
    () => (tree && day && copied ? buildDayFolders(tree, day, name, copied) : null),
    [tree, day, name, copied],
  )
  const resolved = folders?.ok ? folders.tree : null
  const { drives, isKnown, refresh, reconnect } = useDrives(dataProject?.drives ?? noDrives, resolved)

  const online = drives.filter(({ isOnline }) => isOnline)
  const missing = useMemo(() => new Set(online.flatMap((drive) => drive.missing ?? [])), [online])
  return {
    dataProject,
    day,
    earlier: days.filter(({ date }) => day && date < day.date),
    days,
    templates,
    template,
    folders,
    /** Where a card goes, from the root of each drive. One that was copied before needs no template for that. */
    folderOf: (cardId: string) => (folders?.ok ? folders.folderOf.get(cardId) : copied?.own[cardId]?.folder),
    tree: resolved,
    folderCount: resolved ? keysOf(resolved).length : 0,
    drives,
    online,
    /** Folders that at least one of the connected drives lacks. */
    missing,
    hasFolders: online.length > 0 && online.every((drive) => drive.missing?.length === 0),
    areDrivesKnown: isKnown,
    refreshDrives: refresh,
    reconnectDrives: reconnect,
    canCopy: canCopyHere(),
  }
}

export type OffloadDay = ReturnType<typeof useOffloadDay>

/** Once there is a production with a day. */
export interface OpenDay extends OffloadDay {
  dataProject: DataProject
  day: ShootingDay
}

export const isOpenDay = (offload: OffloadDay): offload is OpenDay =>
  Boolean(offload.dataProject && offload.day)
