/*
 * Offers a menu of usual shapes and passes the chosen ratio to `onAdd`; creating the line is the
 * caller's part. When the list is full, the same button appears without a menu and gives the
 * reason.
 */
import { Plus } from 'lucide-react'
import { memo } from 'react'
import { mostLines } from '@/data/framelines'
import { useTranslation } from '@/i18n'
import { Button, Menu } from '@/shared/components'

/**
 * Width divided by height, so values below 1 are upright. Entries without a name are labelled from
 * the number, as in "2.39:1"; 16:9 needs its name because 1.7778 is a rounded value.
 */
const usualRatios = [
  { ratio: 2.39 },
  { ratio: 2 },
  { ratio: 1.85 },
  { ratio: 1.7778, name: '16:9' },
  { ratio: 1.3333, name: '4:3' },
  { ratio: 1 },
  { ratio: 0.8, name: '4:5' },
  { ratio: 0.5625, name: '9:16' },
]

interface AddLineProps {
  /**
   * Decided by the caller; `mostLines` serves only for the message here.
   */
  isFull: boolean
  onAdd: (aspectRatio: number) => void
}

/** A new line in one of the usual shapes, which can be changed afterwards. */
export const AddLine = memo(function AddLine({ isFull, onAdd }: AddLineProps) {
  const { t } = useTranslation()
  const label = t('frameLineComposer.line', 'Line')
  if (isFull) {
    return (
      <Button
        variant="quiet"
        icon={Plus}
        disabledReason={t('frameLineComposer.full', 'There is room for {count} lines', { count: mostLines })}
      >
        {label}
      </Button>
    )
  }
  return (
    <Menu
      trigger={
        <Button variant="quiet" icon={Plus}>
          {label}
        </Button>
      }
      items={usualRatios.map(({ ratio, name }) => ({
        label: name ?? `${ratio}:1`,
        onSelect: () => onAdd(ratio),
      }))}
    />
  )
})
