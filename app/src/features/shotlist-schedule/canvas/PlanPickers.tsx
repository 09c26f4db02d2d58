/*
 * Chooses which list to show while something is being picked for the plan. The placing state names
 * the open picker and supplies the handlers, so this component keeps no state of its own; closing
 * goes to the caller.
 */
import { buildArchitecturePresets, drawNode, furniture, props } from '@/data/preproduction/floorplan'
import { useTranslation } from '@/i18n'
import { LightPicker } from './lights/LightPicker'
import { pictureOf, ThingPicker } from './ThingPicker'
import type { Placing } from './usePlacing'

interface PlanPickersProps {
  projectId: string
  placing: Placing
  onCancel: () => void
}

/** The lists from which things are chosen before they are placed. */
export function PlanPickers({ projectId, placing, onCancel }: PlanPickersProps) {
  const { t } = useTranslation()
  const { picker, pick } = placing
  // Lights have a picker of their own with separate handlers. The light being changed, if there is
  // one, is passed along as the current choice.
  if (picker === 'light') {
    return (
      <LightPicker
        projectId={projectId}
        current={placing.changing}
        onPlace={placing.pickLight}
        onAddToGearList={placing.addToGearList}
        onClose={onCancel}
      />
    )
  }
  if (picker === 'opening') {
    return (
      <ThingPicker
        title={t('plan.tools.opening', 'Doors, windows, stairs')}
        things={buildArchitecturePresets(t).map((preset) => {
          // Draws the preset to get its picture. The box is made taller by the width: a drawing 90
          // wide and 10 high gets a height of 100.
          const { shapes, width, height } = drawNode({ ...preset, label: preset.label })
          return { id: preset.id, label: preset.label, shapes, width, height: height + width }
        })}
        onPick={pick}
        onClose={onCancel}
      />
    )
  }
  // Reached by each remaining picker: furniture gets its own list, anything else gets the props.
  // Names are looked up by the thing's id, with its built-in label as fallback.
  if (picker) {
    return (
      <ThingPicker
        title={
          picker === 'furniture'
            ? t('plan.tools.furniture', 'Furniture')
            : t('plan.tools.prop', 'Grip, vehicles, props')
        }
        things={(picker === 'furniture' ? furniture : props).map((thing) => ({
          ...pictureOf(thing),
          label: t(`plan.things.${thing.id}`, thing.label),
        }))}
        onPick={pick}
        onClose={onCancel}
      />
    )
  }
  return null
}
