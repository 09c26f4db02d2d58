import { Copy, Flag, Lightbulb, Trash2 } from 'lucide-react'
import { useState } from 'react'
import type { Point } from '@/data/preproduction/moodboard'
import type { FloorPlanNode } from '@/data/records/floorPlanNodes'
import { useTranslation } from '@/i18n'
import { AnchoredMenu } from '@/shared/components'
import { useAddMark } from './panel/MoveFields'
import type { PlanEditorState } from './usePlanEditor'

interface NodeMenuProps {
  /** Where on the canvas the menu opens. */
  at: Point
  node: FloorPlanNode
  editor: PlanEditorState
}

/** What can be done with a thing on the plan, where the hand or the key asked for it. */
export function NodeMenu({ at, node, editor }: NodeMenuProps) {
  const { t } = useTranslation()
  const [anchor, setAnchor] = useState<Element | null>(null)
  const addMark = useAddMark()
  if (!editor.canEdit) return null
  return (
    <>
      <span ref={setAnchor} style={{ position: 'absolute', left: at.x, top: at.y }} />
      <AnchoredMenu
        anchor={anchor}
        onClose={() => editor.setMenu(null)}
        items={[
          node.type === 'light' && {
            label: t('plan.light.change', 'Change the light'),
            icon: Lightbulb,
            onSelect: () => editor.placing.changeLight(node.id),
          },
          (node.type === 'camera' || node.type === 'actor') && {
            label: t('plan.move.add', 'Add mark'),
            icon: Flag,
            onSelect: () => addMark(node),
          },
          {
            label: t('plan.duplicateThing', 'Duplicate'),
            icon: Copy,
            onSelect: () => editor.placing.duplicate([node]),
          },
          {
            label: t('plan.delete', 'Delete'),
            icon: Trash2,
            danger: true,
            shortcut: 'Del',
            onSelect: editor.remove,
          },
        ]}
      />
    </>
  )
}
