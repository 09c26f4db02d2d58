/*
 * Puts the items it is given behind a single icon button and has the menu open above that button
 * instead of below it.
 */
import { Ellipsis } from 'lucide-react'
import { useTranslation } from '@/i18n'
import { IconButton } from '../Button'
import { Menu, type MenuItem } from '../Menu'

/** "…" at the foot of the panel. */
export function DetailMenu({ items }: { items: readonly MenuItem[] }) {
  const { t } = useTranslation()
  return (
    <Menu
      side="top"
      trigger={<IconButton icon={Ellipsis} variant="default" label={t('ui.list.more', 'More actions')} />}
      items={items}
    />
  )
}
