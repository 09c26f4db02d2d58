import { useCallback, useEffect, useRef, useState } from 'react'
import { findPlace, type Place, permitDirectory } from '@/core/data-management'
import type { ResolvedFolder } from '@/data/folder-templates'
import type { DataProjectDrive } from '@/data/records/dataProjects'
import { isEqual } from '@/shared/utils/difference'
import { type DriveProbe, findMissingFolders, probeDriveHandle } from './driveFolders'

export interface Drive extends DataProjectDrive, DriveProbe {
  handle: Place | undefined
  /** Picked on this device, and the browser still lets us use it. */
  persisted: boolean
  /** Folders of the day that it doesn't have yet, by their keys; null while nobody knows. */
  missing: readonly string[] | null
}

type Look = Omit<Drive, keyof DataProjectDrive>

const unseen: Look = {
  permissionState: 'unknown',
  isOnline: false,
  needsRepick: false,
  handle: undefined,
  persisted: true,
  missing: null,
}

async function lookAt(handleId: string, tree: readonly ResolvedFolder[] | null): Promise<Look> {
  const handle = await findPlace(handleId).catch(() => undefined)
  const probe = await probeDriveHandle(handle)
  const missing =
    handle && probe.isOnline && tree ? await findMissingFolders(handle, tree).catch(() => null) : null
  return {
    ...probe,
    handle,
    persisted: probe.permissionState !== 'prompt',
    missing,
    needsRepick: probe.needsRepick || !handle,
  }
}

/** Somebody plugs a drive in and expects to see it. */
const looksEveryMs = 4000
/** A drive that hangs must not hide the others; shorter than the time to the next look. */
const patienceMs = 3000

const inTime = <T>(answer: Promise<T>, otherwise: T): Promise<T> =>
  Promise.race([
    answer,
    new Promise<T>((resolve) => {
      setTimeout(() => resolve(otherwise), patienceMs)
    }),
  ])

/** The drives of a production as they are now: plugged in or not, and with which of the day's folders. */
export function useDrives(entries: readonly DataProjectDrive[], tree: readonly ResolvedFolder[] | null) {
  const [looks, setLooks] = useState<Readonly<Record<string, Look>>>({})
  const [isKnown, setIsKnown] = useState(false)
  const turn = useRef(0)
  const ids = entries.map(({ handleId }) => handleId).join()

  // Whoever added a drive asks for a look before this list has it.
  const latest = useRef({ ids, tree })
  useEffect(() => {
    latest.current = { ids, tree }
  })
  const refresh = useCallback(async () => {
    turn.current += 1
    const own = turn.current
    const { ids: wanted, tree: folders } = latest.current
    const found = await Promise.all(
      (wanted ? wanted.split(',') : []).map(
        async (id) => [id, await inTime(lookAt(id, folders), unseen)] as const,
      ),
    )
    if (own !== turn.current) return
    const next = Object.fromEntries(found)
    setLooks((current) => (isSame(current, next) ? current : next))
    setIsKnown(true)
  }, [])

  // biome-ignore lint/correctness/useExhaustiveDependencies: another list, or other folders, are a reason to look
  useEffect(() => {
    const look = () => {
      if (!document.hidden) void refresh()
    }
    look()
    const timer = setInterval(look, looksEveryMs)
    window.addEventListener('focus', look)
    return () => {
      turn.current += 1
      clearInterval(timer)
      window.removeEventListener('focus', look)
    }
  }, [refresh, ids, tree])

  const drives: Drive[] = entries.map((entry) => ({ ...entry, ...(looks[entry.handleId] ?? unseen) }))

  /** After a reload the browser asks for each drive, and only right after a click. Answers those that are there now. */
  async function reconnect(wanted: readonly Drive[] = drives): Promise<readonly Drive[]> {
    for (const { handle, isOnline } of wanted) {
      if (handle && !isOnline) await permitDirectory(handle, 'readwrite').catch(() => false)
    }
    await refresh()
    const probes = await Promise.all(wanted.map(({ handle }) => inTime(probeDriveHandle(handle), unseen)))
    return wanted.filter((_, index) => probes[index]?.isOnline)
  }
  return { drives, isKnown, refresh, reconnect }
}

/** Handles are equal without being the same objects. */
const isSame = (one: Readonly<Record<string, Look>>, other: Readonly<Record<string, Look>>) => {
  const plain = (looks: Readonly<Record<string, Look>>) =>
    Object.entries(looks).map(([id, { handle, ...look }]) => ({ id, ...look, hasHandle: Boolean(handle) }))
  return isEqual(plain(one), plain(other))
}
