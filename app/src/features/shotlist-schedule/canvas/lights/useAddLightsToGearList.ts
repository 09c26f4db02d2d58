/*
 * Offers two ways to put the lights of a plan on the gear list of its project. `order` leaves the
 * work to `orderPlanLights` and shows a toast from the receipt, while `orderForDay` sums up the
 * quantities itself and adds them as temporary gear for one day. In both, `keys` picks devices out
 * of the lights given to the hook.
 */
import { orderPlanLights } from '@/core/preproduction'
import { updateProject } from '@/core/projects'
import { inOneStep } from '@/core/records'
import { summarizePlanGearUsage } from '@/data/lighting'
import { addLightsToTemporaryGear, type GearListReceipt } from '@/data/projects'
import type { FloorPlanNode } from '@/data/records/floorPlanNodes'
import type { FloorPlan } from '@/data/records/floorPlans'
import { useTranslation } from '@/i18n'
import { stepWithUndo } from '@/shared/hooks/projects/stepWithUndo'
import { showGearListUndoToast } from './showGearListUndoToast'

/** Brings the gear list up to what a plan needs; `keys` name the devices. */
export function useAddLightsToGearList({ project_id }: FloorPlan, lights: readonly FloorPlanNode[]) {
  const { t } = useTranslation()
  return {
    order(keys: readonly string[]) {
      let receipt: GearListReceipt | null = null
      inOneStep(
        () => {
          receipt = orderPlanLights(lights, keys)
        },
        { description: t('plan.addLights', 'Add lights to gear list') },
      )
      // The receipt is filled in by the callback above, so the toast has to come after the step.
      showGearListUndoToast(receipt, project_id)
    },
    orderForDay(keys: readonly string[], day: string) {
      // Quantities come from the plan, not from the caller: a device standing there three times is
      // added with `qty` 3. A key that matches none of the summed devices adds nothing.
      const needed = summarizePlanGearUsage(lights)
        .filter(({ key }) => keys.includes(key))
        .map(({ deviceId, name, count }) => ({ deviceId, name, qty: count }))
      const names = needed.map(({ name }) => name).join(', ')
      stepWithUndo(t('preproduction.gear.added', '{names} added to the gear list', { names }), () => {
        // Read within the update: what others have added meanwhile stays.
        updateProject(project_id, (current) => addLightsToTemporaryGear(current, needed, day) ?? current)
      })
    },
  }
}
