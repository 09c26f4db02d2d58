import { Copy, Lightbulb, Trash2 } from 'lucide-react'
import { useState } from 'react'
import type { Point } from '@/data/preproduction/moodboard'
import type { FloorPlanNode } from '@/data/records/floorPlanNodes'
import { useTranslation } from '@/i18n'
import { AnchoredMenu } from '@/shared/components'

interface NodeMenuProps {
  /** On the canvas. */
  at: Point
  node: FloorPlanNode
  onDuplicate: () => void
  onChangeLight: () => void
  onDelete: () => void
  onClose: () => void
}

/** What can be done with a thing on the plan, where the hand or the key asked for it. */
export function NodeMenu({ at, node, onDuplicate, onChangeLight, onDelete, onClose }: NodeMenuProps) {
  const { t } = useTranslation()
  const [anchor, setAnchor] = useState<Element | null>(null)
  return (
    <>
      <span ref={setAnchor} style={{ position: 'absolute', left: at.x, top: at.y }} />
      <AnchoredMenu
        anchor={anchor}
        onClose={onClose}
        items={[
          node.type === 'light' && {
            label: t('plan.light.change', 'Change the light'),
            icon: Lightbulb,
            onSelect: onChangeLight,
          },
          { label: t('plan.duplicateThing', 'Duplicate'), icon: Copy, onSelect: onDuplicate },
          {
            label: t('plan.delete', 'Delete'),
            icon: Trash2,
            danger: true,
            shortcut: 'Del',
            onSelect: onDelete,
          },
        ]}
      />
    </>
  )
}
