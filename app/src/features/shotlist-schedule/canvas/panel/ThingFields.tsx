/*
 * Picks the fields that fit the type of the chosen node and writes each change back through
 * `useNodeEdit`. Measures are kept in the units of the plan, so they are divided by `ppm` for
 * display and multiplied by it on the way back. Each field limits its own input before it is
 * stored.
 */
import type { FloorPlanNode, FloorPlanNodeType } from '@/data/records/floorPlanNodes'
import { useTranslation } from '@/i18n'
import { ToggleSwitch } from '@/shared/components'
import { drawingOf } from '../drawing/frame'
import type { PlanEditorState } from '../usePlanEditor'
import { NumberValue } from './NumberValue'
import { useNodeEdit } from './useNodeEdit'

type Measure = 'width' | 'depth' | 'thickness' | 'length'

/**
 * Types without an entry here, such as text or a background, get no measure fields. The order of
 * the names is the order of the fields.
 */
const measures: Partial<Record<FloorPlanNodeType, readonly Measure[]>> = {
  wall: ['width', 'thickness'],
  door: ['width'],
  window: ['width'],
  stairs: ['width', 'depth'],
  furniture: ['width', 'depth'],
  prop: ['width', 'depth'],
  arrow: ['length'],
}

/** The measures of what stands in a room, in metres. */
export function ThingFields({ editor, node }: { editor: PlanEditorState; node: FloorPlanNode }) {
  const { t } = useTranslation()
  const { ppm } = editor
  const { type, properties } = node
  const { set } = useNodeEdit(node)
  const drawing = drawingOf(node, false, ppm)
  // A wall keeps its length under `width`, so only the label differs.
  const names: Record<Measure, string> = {
    width: type === 'wall' ? t('plan.length', 'Length') : t('plan.width', 'Width'),
    depth: t('plan.depth', 'Depth'),
    thickness: t('plan.thickness', 'Thickness'),
    length: t('plan.length', 'Length'),
  }
  // What a thing does not say itself is as large as it is drawn.
  const drawn: Record<Measure, number> = {
    width: type === 'wall' ? 100 : drawing.width,
    depth: drawing.height,
    thickness: 12,
    length: drawing.width,
  }
  // Only these two types get the opacity and the lock.
  const isPicture = type === 'background' || type === 'floorplan_image'
  // A measure that is missing, zero or not a number shows the drawn size: with `ppm` at 50, a wall
  // without a width shows 100 / 50 = 2 m. Empty, zero or negative input for a measure is ignored.
  // Steps are rounded and end at 60, so 72.4 becomes 60, while input below 1 is dropped. Opacity
  // is shown in percent but kept as a fraction from 0.05 to 1: 2 % is stored as 0.05, and an
  // emptied field as 1.
  return (
    <>
      {measures[type]?.map((name) => (
        <NumberValue
          key={name}
          label={names[name]}
          unit="m"
          value={(Number(properties[name]) || drawn[name]) / ppm}
          onChange={(metres) => metres && metres > 0 && set({ [name]: metres * ppm })}
        />
      ))}
      {type === 'stairs' && (
        <NumberValue
          label={t('plan.steps', 'Steps')}
          unit=""
          value={properties.steps ?? 8}
          onChange={(steps) => steps && steps >= 1 && set({ steps: Math.min(60, Math.round(steps)) })}
        />
      )}
      {type === 'text' && (
        <NumberValue
          label={t('plan.fontSize', 'Size')}
          unit="pt"
          value={properties.fontSize ?? 16}
          onChange={(fontSize) => set({ fontSize: fontSize && Math.min(200, Math.max(6, fontSize)) })}
        />
      )}
      {isPicture && (
        <NumberValue
          label={t('plan.opacity', 'Opacity')}
          unit="%"
          value={(properties.opacity ?? 1) * 100}
          onChange={(percent) => set({ opacity: Math.min(1, Math.max(0.05, (percent ?? 100) / 100)) })}
        />
      )}
      {type === 'door' && (
        <ToggleSwitch
          className="whole"
          label={t('plan.swing', 'Opens to the left')}
          checked={properties.swing === 'left'}
          onChange={() => set({ swing: properties.swing === 'left' ? 'right' : 'left' })}
        />
      )}
      {isPicture && (
        <ToggleSwitch
          className="whole"
          label={t('plan.locked', 'Locked in place')}
          checked={properties.isLocked ?? false}
          onChange={() => set({ isLocked: !properties.isLocked })}
        />
      )}
    </>
  )
}
