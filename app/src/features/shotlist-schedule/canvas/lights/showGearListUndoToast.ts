/*
 * Shows a short message for a gear list receipt, with an action that undoes it through a project
 * update.
 */
import { updateProject } from '@/core/projects'
import { categoryDisplayName, type GearListReceipt, undoGearListReceipt } from '@/data/projects'
import { translate } from '@/i18n'
import { showToast } from '@/shared/services/showToast'

/** Says what a plan has written on the gear list, and takes just that back. */
export function showGearListUndoToast(receipt: GearListReceipt | null, projectId: string): void {
  // Only the first entry is named, and an added device goes before a raised one. A receipt with
  // neither shows no message.
  const added = receipt?.added[0]
  const raised = receipt?.raised[0]
  if (!receipt || !(added || raised)) return
  showToast({
    type: 'info',
    duration: 5000,
    topic: 'plan-gear',
    message: added
      ? translate('plan.gearListAdded', 'Added "{name}" to the gear list ({category})', {
          name: added.name,
          category: categoryDisplayName(translate, added.categoryName),
        })
      : translate('plan.gearListRaised', '"{name}" raised to {count} on the gear list', {
          name: raised?.name ?? '',
          count: raised?.to ?? 0,
        }),
    action: {
      label: translate('actions.undo', 'Undo'),
      // The undo works on the project as it is at the press, not as it was when the message
      // appeared. If it yields nothing, the project stays unchanged.
      onClick: () =>
        updateProject(projectId, (current) => undoGearListReceipt(current, receipt) ?? current, {
          actionDescription: translate('plan.undoGear', 'Undo gear list change'),
        }),
    },
  })
}
