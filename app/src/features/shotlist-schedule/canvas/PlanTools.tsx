import {
  Armchair,
  Box,
  BrickWall,
  DoorOpen,
  Hand,
  Lightbulb,
  MousePointer2,
  MoveRight,
  Ruler,
  Square,
  Type,
  User,
  Video,
} from 'lucide-react'
import { useTranslation } from '@/i18n'
import type { IconComponent } from '@/shared/components'
import { IconButton } from '@/shared/components'

export type PlanTool =
  | 'select'
  | 'hand'
  | 'wall'
  | 'room'
  | 'opening'
  | 'furniture'
  | 'prop'
  | 'actor'
  | 'camera'
  | 'light'
  | 'text'
  | 'arrow'
  | 'measure'
  | 'calibrate'

interface PlanToolsProps {
  tool: PlanTool
  onChoose: (tool: PlanTool) => void
}

/** What can be put on a plan. */
export function PlanTools({ tool, onChoose }: PlanToolsProps) {
  const { t } = useTranslation()
  const groups: [PlanTool, IconComponent, string][][] = [
    [
      ['select', MousePointer2, t('plan.tools.select', 'Select')],
      ['hand', Hand, t('plan.tools.hand', 'Move the view')],
    ],
    [
      ['wall', BrickWall, t('plan.tools.wall', 'Walls, corner by corner')],
      ['room', Square, t('plan.tools.room', 'Room')],
      ['opening', DoorOpen, t('plan.tools.opening', 'Doors, windows, stairs')],
    ],
    [
      ['furniture', Armchair, t('plan.tools.furniture', 'Furniture')],
      ['prop', Box, t('plan.tools.prop', 'Grip, vehicles, props')],
      ['actor', User, t('plan.tools.person', 'Person')],
      ['camera', Video, t('plan.tools.camera', 'Camera')],
      ['light', Lightbulb, t('plan.tools.light', 'Light')],
    ],
    [
      ['text', Type, t('plan.tools.text', 'Note')],
      ['arrow', MoveRight, t('plan.tools.arrow', 'Arrow')],
      ['measure', Ruler, t('plan.tools.measure', 'Measure Distance')],
    ],
  ]
  return (
    <div className="plan-tools" role="toolbar" aria-label={t('plan.tools.title', 'Tools')}>
      {groups.map((group) => (
        <span key={group[0]?.[0]}>
          {group.map(([id, icon, label]) => (
            <IconButton
              key={id}
              icon={icon}
              label={label}
              aria-pressed={tool === id}
              onClick={() => onChoose(tool === id ? 'select' : id)}
            />
          ))}
        </span>
      ))}
    </div>
  )
}
