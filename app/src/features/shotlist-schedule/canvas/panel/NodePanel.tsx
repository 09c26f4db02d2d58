/*
 * Lays out the side panel for a single thing on the plan and picks the fields by its type.
 * Cameras, lights and actors get their own group, while `ThingFields`, the turn and the color are
 * there for every type. Cameras and actors also get their marks at the end. Edits are written
 * through `useNodeEdit`, either to the node itself or to its properties.
 */
import { Copy, Trash2, X } from 'lucide-react'
import type { FloorPlanNode } from '@/data/records/floorPlanNodes'
import { useTranslation } from '@/i18n'
import { IconButton, TextArea, TextField } from '@/shared/components'
import type { PlanEditorState } from '../usePlanEditor'
import { ActorFields } from './ActorFields'
import { CameraFields } from './CameraFields'
import { LightFields } from './LightFields'
import { MoveFields } from './MoveFields'
import { NumberValue } from './NumberValue'
import { ThingFields } from './ThingFields'
import { useNodeEdit } from './useNodeEdit'
import './NodePanel.css'

/**
 * The panel is inert without `canEdit`, and its header then has no buttons either.
 */
interface NodePanelProps {
  editor: PlanEditorState
  /**
   * The fields and the duplicate button work on this node. The delete button calls `editor.remove`
   * without naming it, so the editor's own selection has to agree with what is shown here.
   */
  node: FloorPlanNode
}

/** The colour picker of a browser needs one to begin with. */
const anyColor = '#334155'

/** All fields of a thing on the plan. */
export function NodePanel({ editor, node }: NodePanelProps) {
  const { t } = useTranslation()
  // `change` is for label and rotation, which stand on the node itself; `set` is for height and
  // color, which stand in its properties.
  const { change, set } = useNodeEdit(node)
  // Without a saved color the picker shows `anyColor` and is marked `data-unset`; that color is
  // not saved unless somebody picks it. The button back to the usual color appears only once one
  // is set.
  const { type, properties } = node
  // The heading prefers the label worked out by the editor, while the fields for name and text
  // edit `node.label`, so the two can differ. A camera has no field for its name.
  const label = editor.content.labels.get(node.id) ?? node.label
  // Decides on the marks, and together with lights on the height field, which is called "Eyes at"
  // for actors. The turn next to it is shown rounded: 44.6 reads 45, and the stored value stays as
  // it is until another number is typed.
  const isMoving = type === 'camera' || type === 'actor'
  return (
    <section className="plan-panel" aria-label={label} inert={!editor.canEdit}>
      <header>
        <h2 className="clip">{label}</h2>
        {editor.canEdit && (
          <>
            <IconButton
              icon={Copy}
              label={t('plan.duplicateThing', 'Duplicate')}
              onClick={() => editor.placing.duplicate([node])}
            />
            <IconButton icon={Trash2} label={t('plan.delete', 'Delete')} onClick={editor.remove} />
          </>
        )}
      </header>
      <div className="fields">
        {type === 'text' ? (
          <TextArea
            className="whole"
            label={t('plan.text', 'Text')}
            value={node.label}
            onChange={(text) => change({ label: text })}
          />
        ) : (
          type !== 'camera' && (
            <TextField
              className="whole"
              label={t('plan.name', 'Name')}
              value={node.label}
              onChange={(text) => change({ label: text })}
            />
          )
        )}
        {type === 'camera' && <CameraFields editor={editor} node={node} />}
        {type === 'light' && <LightFields editor={editor} node={node} />}
        {type === 'actor' && <ActorFields editor={editor} node={node} />}
        <ThingFields editor={editor} node={node} />
        {(isMoving || type === 'light') && (
          <NumberValue
            label={type === 'actor' ? t('plan.eyes', 'Eyes at') : t('plan.height', 'Height')}
            unit="cm"
            value={properties.heightCm}
            onChange={(heightCm) => set({ heightCm })}
          />
        )}
        <NumberValue
          label={t('plan.turn', 'Turn')}
          unit="°"
          value={Math.round(node.rotation)}
          onChange={(rotation) => change({ rotation: rotation ?? 0 })}
        />
        <div className="color">
          <label>
            {t('plan.color', 'Color')}
            <input
              type="color"
              data-unset={!properties.color || undefined}
              value={properties.color ?? anyColor}
              onChange={({ target }) => set({ color: target.value })}
            />
          </label>
          {properties.color && (
            <IconButton
              icon={X}
              size="sm"
              label={t('plan.noColor', 'Usual color')}
              onClick={() => set({ color: undefined })}
            />
          )}
        </div>
      </div>
      {isMoving && <MoveFields node={node} />}
    </section>
  )
}
