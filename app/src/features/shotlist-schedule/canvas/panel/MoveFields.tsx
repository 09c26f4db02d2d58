/*
 * Adds, times, turns and removes the marks along which a camera or an actor moves. Marks live in
 * `properties.keyframes` of the node, and the functions for keyframes return new properties that
 * are then saved. Adding or removing a mark can also touch the shot list, so those two run in one
 * step with the change to the node.
 */
import { Plus, X } from 'lucide-react'
import { addSubshot, deleteShots, updateFloorPlanNodes } from '@/core/preproduction'
import { inOneStep } from '@/core/records'
import { addCameraKeyframe, changeLeg, deleteCameraKeyframe } from '@/data/preproduction/floorplan'
import { letterOf } from '@/data/projects'
import type { FloorPlanNode } from '@/data/records/floorPlanNodes'
import { useTranslation } from '@/i18n'
import { Button, IconButton } from '@/shared/components'
import { NumberValue } from './NumberValue'
import { useNodeEdit } from './useNodeEdit'

/** A new mark at the end of a move; of a camera it is a shot too. */
export function useAddMark() {
  const { t } = useTranslation()
  // Returns a function that takes the node at the time of the click, so one hook serves whatever
  // node is passed.
  return (node: FloorPlanNode) =>
    inOneStep(
      () => {
        // The subshot is created from within `addCameraKeyframe`, through the callback, so that
        // the new mark can refer to it. A node without a linked shot passes an empty id.
        const { updatedNode } = addCameraKeyframe(node, () => addSubshot(node.linked_shot_id ?? ''))
        updateFloorPlanNodes(new Map([[node.id, { properties: updatedNode.properties }]]))
      },
      { description: t('plan.move.add', 'Add mark') },
    )
}

/** The marks of a camera's move or of somebody's walk. They are dragged on the plan. */
export function MoveFields({ node }: { node: FloorPlanNode }) {
  const { t } = useTranslation()
  // `change` takes fields of the node itself, as `changeLeg` returns them; `set` takes single
  // properties.
  const { change, set } = useNodeEdit(node)
  const addMark = useAddMark()
  // `timeMs` counts from the start of the move, but the fields show each leg alone: marks at 2000
  // and 5000 ms read 2 s and 3 s. The first leg is measured from 0. An emptied time or turn is
  // taken as 0.
  const keyframes = node.properties.keyframes ?? []
  const removeMark = (id: string) =>
    inOneStep(
      () => {
        // The callback deletes the shot that `deleteCameraKeyframe` names. The properties it
        // returns are saved next, within the same step, so mark and shot go together.
        const { properties } = deleteCameraKeyframe(node, id, (shotId) => deleteShots([shotId]))
        updateFloorPlanNodes(new Map([[node.id, { properties }]]))
      },
      { description: t('plan.move.remove', 'Remove mark') },
    )
  return (
    <div className="marks">
      <h3>{node.type === 'camera' ? t('plan.move.title', 'Move') : t('plan.move.walk', 'Walk')}</h3>
      <Button variant="quiet" size="sm" icon={Plus} onClick={() => addMark(node)}>
        {t('plan.move.add', 'Add mark')}
      </Button>
      {keyframes.length > 0 && (
        <ol>
          {keyframes.map((mark, index) => (
            <li key={mark.id}>
              <b>{letterOf(index + 1)}</b>
              <NumberValue
                label={t('plan.move.leg', 'Way to mark {mark} takes', { mark: letterOf(index + 1) })}
                isCompact
                unit="s"
                value={(mark.timeMs - (keyframes[index - 1]?.timeMs ?? 0)) / 1000}
                onChange={(seconds) => change(changeLeg(node, mark.id, (seconds ?? 0) * 1000))}
              />
              <NumberValue
                label={t('plan.move.turn', 'Turn at mark {mark}', { mark: letterOf(index + 1) })}
                isCompact
                unit="°"
                value={Math.round(mark.rotation)}
                onChange={(rotation = 0) =>
                  set({
                    keyframes: keyframes.map((other) => (other === mark ? { ...mark, rotation } : other)),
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
      )}
    </div>
  )
}
