import { useCallback, useMemo } from 'react'
import { useProject } from '@/core/projects'
import { usePreference } from '@/core/state'
import { type AutoGearRule, type GearGeneration, generateGear } from '@/data/auto-gear'
import { useDeviceContext } from '@/shared/contexts/appContexts'
import { useAutoGearRules } from './useAutoGearRules'

/** Where the user's devices for rules are kept among the preferences. */
export const hardwarePreference = 'autoGearHardwareDefaults'

/** Runs any rules on a project as it is now; answers nothing while the catalogue loads. */
export function useRuleRun(projectId: string) {
  const project = useProject(projectId)
  const { deviceCatalog } = useDeviceContext()
  const globalHardwareDefaults = usePreference<unknown>(hardwarePreference, undefined)
  const cameraColors = usePreference<unknown>('cameraColors', undefined)
  return useCallback(
    (rules: readonly AutoGearRule[]): GearGeneration | undefined =>
      project && deviceCatalog
        ? generateGear({ project, rules, deviceCatalog, globalHardwareDefaults, cameraColors })
        : undefined,
    [project, deviceCatalog, globalHardwareDefaults, cameraColors],
  )
}

/** What the project's rules would do to its gear lists now; undefined while rules or catalogue load. */
export function useAutoGearGeneration(projectId: string): GearGeneration | undefined {
  const { rules, isLoaded } = useAutoGearRules(projectId)
  const run = useRuleRun(projectId)
  return useMemo(() => (isLoaded ? run(rules) : undefined), [run, rules, isLoaded])
}
