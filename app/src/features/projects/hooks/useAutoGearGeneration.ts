import { useMemo } from 'react'
import { useProject } from '@/core/projects'
import { usePreference } from '@/core/state'
import { type GearGeneration, generateGear } from '@/data/auto-gear'
import { useDeviceContext } from '@/shared/contexts/appContexts'
import { useAutoGearRules } from './useAutoGearRules'

/** What the rules would do to the project's gear lists now; undefined while rules or catalogue load. */
export function useAutoGearGeneration(projectId: string): GearGeneration | undefined {
  const project = useProject(projectId)
  const { rules, isLoaded } = useAutoGearRules(projectId)
  const { deviceCatalog } = useDeviceContext()
  const globalHardwareDefaults = usePreference<unknown>('autoGearHardwareDefaults', undefined)
  const cameraColors = usePreference<unknown>('cameraColors', undefined)
  return useMemo(
    () =>
      project && deviceCatalog && isLoaded
        ? generateGear({ project, rules, deviceCatalog, globalHardwareDefaults, cameraColors })
        : undefined,
    [project, rules, isLoaded, deviceCatalog, globalHardwareDefaults, cameraColors],
  )
}
