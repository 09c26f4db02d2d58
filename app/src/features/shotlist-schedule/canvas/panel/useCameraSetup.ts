import { useMemo } from 'react'
import { useShots } from '@/core/preproduction'
import { useProject } from '@/core/projects'
import { cameraSetupOf } from '@/data/preproduction/floorplan'
import type { FloorPlanNode } from '@/data/records/floorPlanNodes'
import { useDeviceContext } from '@/shared/contexts/appContexts'
import { cameraCatalogueOf } from '../drawing/planContent'

/** A camera of the plan with its shot, and how both are set up. */
export function useCameraSetup(camera: FloorPlanNode) {
  const project = useProject(camera.project_id)
  const { deviceCatalog } = useDeviceContext()
  const shot = useShots(camera.project_id).find(({ id }) => id === camera.linked_shot_id)
  const setup = useMemo(
    () => cameraSetupOf(camera, shot, project, cameraCatalogueOf(deviceCatalog)),
    [camera, shot, project, deviceCatalog],
  )
  return { project, shot, setup }
}
