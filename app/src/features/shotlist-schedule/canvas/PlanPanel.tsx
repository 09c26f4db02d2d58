/*
 * Shows the editable fields of one selected plan node and writes each change straight back to the
 * records. The node's type decides which fields appear, while the turn field is there for all
 * types. Plain edits go through one small helper that updates this node alone, and edits inside
 * the properties are merged first. Marks of a camera or actor take a longer path, because adding
 * or removing one can also touch shots, so both writes are wrapped in one step.
 */
import { Plus, Trash2, X } from 'lucide-react'
import { addSubshot, deleteShots, updateFloorPlanNodes, useShots } from '@/core/preproduction'
import { inOneStep } from '@/core/records'
import { gels } from '@/data/lighting'
import { addCameraKeyframe, deleteCameraKeyframe } from '@/data/preproduction/floorplan'
import { letterOf } from '@/data/projects'
import type { FloorPlanNode } from '@/data/records/floorPlanNodes'
import type { FloorPlan } from '@/data/records/floorPlans'
import { useTranslation } from '@/i18n'
import { Button, IconButton, Select, TextField, ToggleSwitch } from '@/shared/components'
import { NumberValue } from './NumberValue'

interface PlanPanelProps {
  /**
   * Its scale_ppm turns stored widths into metres and back. At a scale of 50, a stored width of
   * 100 reads as 2 m, and typing 3 stores 150. A missing or zero scale counts as 50, which also
   * keeps the division from running into zero.
   */
  plan: FloorPlan
  node: FloorPlanNode
  /**
   * Searched for actors, which become the choices of "Focus on"; the panel edits none of these.
   */
  nodes: readonly FloorPlanNode[]
  /**
   * Heading and accessible name of the panel. It is separate from node.label, which is what the
   * text field edits.
   */
  label: string
  /**
   * Offered only when the node is a light; the panel itself does not swap the fixture.
   */
  onChangeLight: () => void
  onDelete: () => void
}

/**
 * Select value that stands for no choice. The handlers turn it back before saving: into null for
 * the shot and the focused actor, into an empty string for the gel.
 */
const none = 'none'

/** Everything that one thing on the plan says of itself. */
export function PlanPanel({ plan, node, nodes, label, onChangeLight, onDelete }: PlanPanelProps) {
  const { t } = useTranslation()
  const shots = useShots(plan.project_id)
  const { type, properties } = node
  // Fields not named here are left out of the patch. Each call carries its own description, so it
  // is a separate edit from the one before.
  const change = (fields: Partial<FloorPlanNode>) =>
    updateFloorPlanNodes(new Map([[node.id, fields]]), {
      description: t('plan.edited', 'Edit the floor plan'),
    })
  // Spreads the current properties underneath, so that the object handed on still holds the
  // settings that were not edited. Passing only the changed field would drop the rest from it.
  const set = (fields: FloorPlanNode['properties']) => change({ properties: { ...properties, ...fields } })
  // Builds a field for a numeric property. The name is a plain string and the value is cast, so
  // the compiler does not catch a misspelt name or a property that is not a number. What the field
  // reports is stored as it comes, without a range check.
  const number = (name: string, words: string, unit: string, fallback?: number) => (
    <NumberValue
      label={words}
      unit={unit}
      value={(properties[name] as number | undefined) ?? fallback}
      onChange={(value) => set({ [name]: value })}
    />
  )
  const actors = nodes.filter((other) => other.type === 'actor')
  // Limits the shots to link to the scenes of this plan. With scene_ids holding only scene A, only
  // shots of A are offered; with an empty or absent list, those of the whole project are. Padding
  // blocks are left out in both cases.
  const ofPlan = shots.filter(
    ({ scene_id, is_padding_block }) =>
      !is_padding_block && (!plan.scene_ids?.length || plan.scene_ids.includes(scene_id ?? '')),
  )
  // Marks are lettered by their place in this list, not by their time, so changing a time does not
  // reorder them. Times are stored in milliseconds and edited in seconds: 1500 reads as 1.5,
  // typing 2 stores 2000, and a negative or empty entry becomes 0. The edited mark is found by
  // object identity, which works because the row and the rewritten list come from the same array.
  const keyframes = properties.keyframes ?? []
  const addMark = () => {
    const description = t('plan.move.add', 'Add mark')
    // Taken before the step because it describes the whole of it; the node update inside gets no
    // description of its own.
    inOneStep(
      () => {
        // The keyframe helper gets a callback that adds a subshot to the linked shot, so a new
        // mark and its shot can come about together. Sharing one step keeps them from being
        // recorded apart.
        const { updatedNode } = addCameraKeyframe(node, () => addSubshot(node.linked_shot_id ?? ''))
        // Writes only the properties of the returned node; its other fields are not saved from
        // here.
        updateFloorPlanNodes(new Map([[node.id, { properties: updatedNode.properties }]]))
      },
      { description },
    )
  }
  // Counterpart of adding a mark: the helper works out the remaining properties and gets a
  // callback through which it can delete the shot that belongs to the mark. Keep both inside the
  // step, or the shot and the mark would become separate edits.
  const removeMark = (id: string) =>
    inOneStep(
      () => {
        const { properties: next } = deleteCameraKeyframe(node, id, (shotId) => deleteShots([shotId]))
        updateFloorPlanNodes(new Map([[node.id, { properties: next }]]))
      },
      { description: t('plan.move.remove', 'Remove mark') },
    )
  // A camera is the one type without a text field for its label; it gets a shot link instead.
  // Focus choices show the actor's cast entry and fall back to the node's label when that is
  // empty. The turn is rounded for display only: 44.6 reads as 45, while the stored angle stays
  // 44.6 until someone edits it. An emptied turn or width is saved as 0.
  return (
    <section className="plan-panel ui-card" aria-label={label}>
      <header>
        <h3 className="clip">{label}</h3>
        <IconButton icon={Trash2} label={t('plan.delete', 'Delete')} onClick={onDelete} />
      </header>
      <div className="fields">
        {type !== 'camera' && (
          <TextField
            className="whole"
            label={type === 'text' ? t('plan.text', 'Text') : t('plan.name', 'Name')}
            value={node.label}
            onChange={(text) => change({ label: text })}
          />
        )}
        {type === 'camera' && (
          <>
            <Select
              className="whole"
              label={t('plan.linkShot', 'Link Shot')}
              value={node.linked_shot_id ?? none}
              onChange={(id) => change({ linked_shot_id: id === none ? null : id })}
              options={[
                { value: none, label: t('plan.noShot', 'No shot') },
                ...ofPlan.map(({ id, scene_number, shot_number, action_description }) => ({
                  value: id,
                  label: [`${scene_number} / ${shot_number}`, action_description].filter(Boolean).join(' '),
                })),
              ]}
            />
            <Select
              className="whole"
              label={t('plan.focusOn', 'Focus on')}
              value={properties.focusActorId ?? none}
              onChange={(id) => set({ focusActorId: id === none ? null : id })}
              options={[
                { value: none, label: t('plan.nobody', 'Nobody') },
                ...actors.map(({ id, label: name, properties: { cast } }) => ({
                  value: id,
                  label: cast || name,
                })),
              ]}
            />
            {number('focalLengthMm', t('plan.lens', 'Lens'), 'mm')}
            {number('sensorWidthMm', t('plan.sensor', 'Sensor'), 'mm')}
          </>
        )}
        {type === 'light' && (
          <>
            <Button className="whole" size="sm" onClick={onChangeLight}>
              {t('plan.light.change', 'Change the light')}
            </Button>
            <Select
              label={t('plan.light.gel', 'Gel')}
              value={properties.gel || none}
              onChange={(gel) => set({ gel: gel === none ? '' : gel })}
              options={[
                { value: none, label: t('plan.light.noGel', 'None') },
                ...gels.map(({ name }) => ({ value: name, label: name })),
              ]}
            />
            {number('beamAngle', t('plan.light.beam', 'Beam'), '°')}
            {(['channel', 'universe', 'address'] as const).map((name) => (
              <TextField
                key={name}
                label={
                  {
                    channel: t('plan.light.channel', 'Channel'),
                    universe: t('plan.light.universe', 'Universe'),
                    address: t('plan.light.address', 'Address'),
                  }[name]
                }
                value={String(properties[name] ?? '')}
                onChange={(value) => set({ [name]: value })}
              />
            ))}
          </>
        )}
        {['camera', 'light', 'actor'].includes(type) && number('heightCm', t('plan.height', 'Height'), 'cm')}
        {['wall', 'door', 'window', 'stairs', 'furniture', 'prop'].includes(type) && (
          <NumberValue
            label={t('plan.width', 'Width')}
            unit="m"
            value={Number(properties.width ?? 0) / (plan.scale_ppm || 50)}
            onChange={(metres) => set({ width: (metres ?? 0) * (plan.scale_ppm || 50) })}
          />
        )}
        {type === 'door' && (
          <ToggleSwitch
            label={t('plan.swing', 'Opens to the left')}
            checked={properties.swing === 'left'}
            onChange={() => set({ swing: properties.swing === 'left' ? 'right' : 'left' })}
          />
        )}
        {(type === 'background' || type === 'floorplan_image') && (
          <ToggleSwitch
            label={t('plan.locked', 'Locked in place')}
            checked={properties.isLocked ?? false}
            onChange={() => set({ isLocked: !properties.isLocked })}
          />
        )}
        <NumberValue
          label={t('plan.turn', 'Turn')}
          unit="°"
          value={Math.round(node.rotation)}
          onChange={(rotation) => change({ rotation: rotation ?? 0 })}
        />
      </div>
      {(type === 'camera' || type === 'actor') && (
        <div className="marks">
          <h4>{t('plan.move.title', 'Move')}</h4>
          <Button variant="quiet" size="sm" icon={Plus} onClick={addMark}>
            {t('plan.move.add', 'Add mark')}
          </Button>
          <ol>
            {keyframes.map((mark, index) => (
              <li key={mark.id}>
                <b>{letterOf(index + 1)}</b>
                <NumberValue
                  label={t('plan.move.time', 'Reached after')}
                  isCompact
                  unit="s"
                  value={mark.timeMs / 1000}
                  onChange={(seconds) =>
                    set({
                      keyframes: keyframes.map((other) =>
                        other === mark ? { ...mark, timeMs: Math.max(0, (seconds ?? 0) * 1000) } : other,
                      ),
                    })
                  }
                />
                <IconButton
                  icon={X}
                  size="sm"
                  label={t('plan.move.remove', 'Remove mark')}
                  onClick={() => removeMark(mark.id)}
                />
              </li>
            ))}
          </ol>
        </div>
      )}
    </section>
  )
}
