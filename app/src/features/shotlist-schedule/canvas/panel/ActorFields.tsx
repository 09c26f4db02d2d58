/*
 * Shows one select that ties somebody on the plan to a character of the project. The scenes of the
 * plan narrow down who is offered, and a choice is saved on the node as both `cast_id` and `cast`.
 * Nothing is shown when there is nobody to offer.
 */
import { useCharacters, useScenes } from '@/core/preproduction'
import type { FloorPlanNode } from '@/data/records/floorPlanNodes'
import { useTranslation } from '@/i18n'
import { Select } from '@/shared/components'
import type { PlanEditorState } from '../usePlanEditor'
import { useNodeEdit } from './useNodeEdit'

const none = 'none'

/** Whom somebody on the plan plays: those of its scenes, or anybody where it serves none. */
export function ActorFields({ editor, node }: { editor: PlanEditorState; node: FloorPlanNode }) {
  const { t } = useTranslation()
  const { project_id, scene_ids = [] } = editor.plan
  const { set } = useNodeEdit(node)
  const characters = useCharacters(project_id)
  const scenes = useScenes(project_id).filter(({ id }) => scene_ids.includes(id))
  // Stays empty when the plan has no scenes and also when its scenes name no cast; either way
  // everybody is offered below.
  const present = new Set(scenes.flatMap(({ cast_ids = [] }) => cast_ids))
  const { cast, cast_id } = node.properties
  // The name counts only where no id is saved.
  const chosen = characters.find(({ id, name }) => (cast_id ? id === cast_id : name === cast))
  // The chosen character stays on offer outside the cast too, or the select would have no option
  // for its value.
  const offered = characters.filter(
    (character) => !present.size || present.has(character.id) || character === chosen,
  )
  if (!offered.length) return null
  return (
    <Select
      className="whole"
      label={t('plan.cast', 'Plays')}
      value={chosen?.id ?? none}
      onChange={(id) =>
        set({ cast_id: id === none ? null : id, cast: offered.find((one) => one.id === id)?.name })
      }
      options={[
        { value: none, label: t('plan.nobody', 'Nobody') },
        ...offered.map(({ id, name }) => ({ value: id, label: name })),
      ]}
    />
  )
}
