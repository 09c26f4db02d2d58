import { updateFloorPlanNodes } from '@/core/preproduction'
import type { FloorPlanNode, FloorPlanNodeProperties } from '@/data/records/floorPlanNodes'
import { useTranslation } from '@/i18n'

/** Changes what one thing on the plan says of itself. */
export function useNodeEdit(node: FloorPlanNode) {
  const { t } = useTranslation()
  const change = (fields: Partial<FloorPlanNode>) =>
    updateFloorPlanNodes(new Map([[node.id, fields]]), {
      description: t('plan.edited', 'Edit the floor plan'),
    })
  return {
    change,
    set: (fields: FloorPlanNodeProperties) => change({ properties: { ...node.properties, ...fields } }),
  }
}
