/*
 * Offers the tools of the plan in two layouts: a full toolbar in groups, and a short row with a
 * menu for the rest. Both take their entries from one function, which also decides what viewers
 * may use, and both share one press handler. The active tool is held by the caller; a press only
 * reports which tool to choose or that the current one should place its thing.
 */
import {
  Armchair,
  Box,
  BrickWall,
  DoorOpen,
  Ellipsis,
  Hand,
  Lightbulb,
  List,
  MousePointer2,
  MoveRight,
  Ruler,
  Square,
  Type,
  User,
  Video,
} from 'lucide-react'
import type { MouseEvent } from 'react'
import { type Translate, useTranslation } from '@/i18n'
import type { IconComponent } from '@/shared/components'
import { IconButton, Menu } from '@/shared/components'

/**
 * Calibrate is a valid tool without an entry in toolsOf, so no button here looks pressed while it
 * is active.
 */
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
  /** Viewers look around and measure. */
  canEdit: boolean
  onChoose: (tool: PlanTool) => void
  /** The chosen tool was pressed once more by key. */
  onPlace: () => void
}

/**
 * Read by position throughout: tool, icon, label.
 */
type Entry = [PlanTool, IconComponent, string]

/**
 * Viewers get a single group of three tools; editors get four groups with thirteen. The first tool
 * of a group serves as its React key, so groups must not share one.
 */
function toolsOf(t: Translate, canEdit: boolean): Entry[][] {
  const looking: Entry[] = [
    ['select', MousePointer2, t('plan.tools.select', 'Select')],
    ['hand', Hand, t('plan.tools.hand', 'Move the view')],
  ]
  const measure: Entry = ['measure', Ruler, t('plan.tools.measure', 'Measure Distance')]
  if (!canEdit) return [[...looking, measure]]
  return [
    looking,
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
      measure,
    ],
  ]
}

/** A second press lets go of a tool; a second one by key, which has no place to press, puts the thing on the plan. */
const press =
  (id: PlanTool, { tool, onChoose, onPlace }: PlanToolsProps) =>
  ({ detail }: MouseEvent) => {
    // The comparison comes first, so that a first press by key chooses the tool rather than
    // placing something. A click made by key has a detail of 0, while a mouse click counts from 1:
    // with wall active, Enter on its button places, and a mouse click returns to select.
    if (tool !== id) onChoose(id)
    else if (detail === 0) onPlace()
    else onChoose('select')
  }

/** What can be put on a plan. */
export function PlanTools(props: PlanToolsProps) {
  const { t } = useTranslation()
  const { tool, canEdit } = props
  return (
    <div className="plan-tools" role="toolbar" aria-label={t('plan.tools.title', 'Tools')}>
      {toolsOf(t, canEdit).map((group) => (
        <span key={group[0]?.[0]}>
          {group.map(([id, icon, label]) => (
            <IconButton key={id} icon={icon} label={label} pressed={tool === id} onClick={press(id, props)} />
          ))}
        </span>
      ))}
    </div>
  )
}

/** Tools that a thumb needs most, in the order in which a plan grows. */
const atHand: readonly PlanTool[] = ['select', 'wall', 'actor', 'camera', 'light']

/** The tools in place of the bottom bar; "More" has all others. */
export function PlanToolRow({ onLegend, ...props }: PlanToolsProps & { onLegend: () => void }) {
  const { t } = useTranslation()
  const { tool, canEdit, onChoose } = props
  const groups = toolsOf(t, canEdit)
  const all = groups.flat()
  // Editors see the five tools at hand and viewers see all of theirs. Filtering keeps the order of
  // toolsOf, so rearranging atHand alone does not move the buttons.
  const shown = canEdit ? all.filter(([id]) => atHand.includes(id)) : all
  // Compares entries by identity, which works because both lists come from the same array. For
  // viewers nothing remains, and the menu then drops its dividing line too.
  const rest = all.filter((entry) => !shown.includes(entry))
  // Set when the active tool sits in the menu. The "More" button then looks pressed and shows that
  // tool's icon, so the choice stays visible.
  const more = rest.find(([id]) => id === tool)
  // Shorter words for the narrow buttons; tools not named here keep their full label.
  const short: Partial<Record<PlanTool, string>> = {
    wall: t('plan.tools.walls', 'Walls'),
    hand: t('plan.tools.view', 'View'),
    measure: t('plan.tools.distance', 'Measure'),
  }
  return (
    <div className="plan-toolbar" role="toolbar" aria-label={t('plan.tools.title', 'Tools')}>
      {shown.map(([id, Icon, label]) => (
        <button key={id} type="button" aria-pressed={tool === id} onClick={press(id, props)}>
          <Icon />
          {short[id] ?? label}
        </button>
      ))}
      <Menu
        side="top"
        trigger={
          <button type="button" aria-pressed={!!more}>
            {more ? <MoreIcon entry={more} /> : <Ellipsis />}
            {t('plan.tools.more', 'More')}
          </button>
        }
        items={[
          ...rest.map(([id, icon, label]) => ({ label, icon, onSelect: () => onChoose(id) })),
          rest.length > 0 && 'line',
          { label: t('plan.legendAndHeights', 'Legend and heights'), icon: List, onSelect: onLegend },
        ]}
      />
    </div>
  )
}

/**
 * Binds the icon to a capitalised name, since JSX treats a lowercase tag as an HTML element.
 */
const MoreIcon = ({ entry: [, Icon] }: { entry: Entry }) => <Icon />
