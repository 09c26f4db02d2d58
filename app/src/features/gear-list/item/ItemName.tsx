import { useEffect, useEffectEvent, useRef } from 'react'
import { useTranslation } from '@/i18n'
import { TextField } from '@/shared/components'
import type { GearItem } from '@/types'

interface ItemNameProps {
  item: GearItem
  onChange: (name: string) => void
  /** Nothing is left of the name, or it is the old one again. */
  onRestore: (before: GearItem) => void
  /** The new name stays as it is now. */
  onDone: () => void
}

/** Counts at once; where nothing is left of the name, the old one comes back. */
export function ItemName({ item, onChange, onRestore, onDone }: ItemNameProps) {
  const { t } = useTranslation()
  /** The item as it was when its field got the focus. */
  const before = useRef<GearItem>(undefined)
  const commit = () => {
    const { current: old } = before
    if (!old) return
    before.current = undefined
    const name = item.name.trim()
    if (name && name !== old.name.trim()) onDone()
    else onRestore(old)
  }
  // Enter closes the dialog before the field loses the focus.
  const commitLast = useEffectEvent(commit)
  useEffect(() => () => commitLast(), [])
  return (
    <TextField
      label={t('items.name', 'Item name')}
      value={item.name}
      onFocus={() => {
        before.current = item
      }}
      onChange={onChange}
      onBlur={commit}
    />
  )
}
