import { useEffect, useMemo } from 'react'
import {
  forgetOldPlanNodes,
  useCharacters,
  useFloorPlanNodes,
  useFloorPlans,
  useShots,
} from '@/core/preproduction'
import { useProject } from '@/core/projects'
import { usePreference } from '@/core/state'
import type { FloorPlanNode } from '@/data/records/floorPlanNodes'
import { useDeviceContext } from '@/shared/contexts/appContexts'
import { useSearchParamsState } from '@/shared/hooks/ui/useSearchParamsState'
import type { PlanContent } from './drawing/frame'
import { type PlanLook, planContentOf } from './drawing/planContent'

/** The open plan with everything that stands on it. */
export function useFloorPlan(projectId: string) {
  const plans = useFloorPlans(projectId)
  const [planId, setPlanId] = useSearchParamsState('plan')
  const plan = plans.find(({ id }) => id === planId) ?? plans[0]
  useEffect(forgetOldPlanNodes, [])
  const nodes = useFloorPlanNodes(plan?.id ?? '')
  return { plans, plan, setPlanId, nodes }
}

/** What follows from the records for the picture of a plan. */
export function usePlanContent(
  projectId: string,
  nodes: readonly FloorPlanNode[],
  ppm: number,
  look: PlanLook,
): PlanContent {
  const project = useProject(projectId)
  const shots = useShots(projectId)
  const characters = useCharacters(projectId)
  const { deviceCatalog } = useDeviceContext()
  const cameraColors = usePreference<unknown>('cameraColors', undefined)
  return useMemo(
    () => planContentOf({ nodes, shots, characters, project, deviceCatalog, ppm, look, cameraColors }),
    [nodes, shots, characters, project, deviceCatalog, ppm, look, cameraColors],
  )
}
