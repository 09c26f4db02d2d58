import { useEffect } from 'react'
import { updateProject } from '@/core/projects'
import { getAppState, setPreferences, useIsStateLoaded, usePreference } from '@/core/state'
import { deviceTable } from '@/data/devices'
import { useDeviceContext } from '@/shared/contexts/appContexts'
import { reportWarn } from '@/shared/services/logger'
import { whenIdle } from '@/shared/utils/whenIdle'
import type { DeviceCatalog } from '@/types'

/** Kept with the data: a second device must not bring back rows that were deleted since. */
const doneKey = 'gearListsFollowRequirements'

async function bringInLine(catalog: DeviceCatalog) {
  const { migrateRequirementGearLists } = await import(
    '@/data/projects/requirements/migrateRequirementGearLists'
  )
  // The project store saves what it is given and hands it to sync. Nobody has edited anything: of a project that a file has
  // just brought to a new device, what other devices have changed since is later.
  const store = {
    enqueueChange: async (_type: string, id: string, change: unknown) =>
      updateProject(id, (project) => ({ ...project, ...(change as object) }), {
        skipHistory: true,
        keepLastEdited: true,
      }),
  }
  await migrateRequirementGearLists(getAppState().projects, store, catalog)
  setPreferences({ [doneKey]: true })
}

/** Projects from before gear lists followed the requirements catch up, once. */
export function useRequirementGearLists(): void {
  const isLoaded = useIsStateLoaded()
  const isDone = usePreference(doneKey, false)
  const { deviceCatalog } = useDeviceContext()
  // The catalogue has to have its cameras: they tell which batteries and plates are needed.
  const isReady = isLoaded && !isDone && Object.keys(deviceTable(deviceCatalog, 'cameras')).length > 0
  useEffect(() => {
    if (!isReady || !deviceCatalog) return
    return whenIdle(() => {
      bringInLine(deviceCatalog).catch((error: unknown) =>
        reportWarn({
          message: 'Gear lists of older projects wait for the next start',
          error,
          source: 'useRequirementGearLists',
        }),
      )
    })
  }, [isReady, deviceCatalog])
}
