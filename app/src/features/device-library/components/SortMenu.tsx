import { ArrowUpDown } from 'lucide-react'
import { memo } from 'react'
import { type Translate, useTranslation } from '@/i18n'
import { Button, IconButton, Menu } from '@/shared/components'
import { useMediaQuery } from '@/shared/hooks/ui/useMediaQuery'
import type { DeviceSortKey } from '../hooks/useDeviceSort'

interface SortMenuProps {
  sortBy: DeviceSortKey
  sortOrder: 'asc' | 'desc'
  /** The current key turns the order around. */
  onToggle: (key: DeviceSortKey) => void
}

const sortLabel = (t: Translate, key: DeviceSortKey): string => {
  switch (key) {
    case 'name':
      return t('library.sort.name', 'Name')
    case 'date':
      return t('library.sort.date', 'Date added')
    case 'category':
      return t('library.sort.category', 'Category')
  }
}

export const SortMenu = memo(function SortMenu({ sortBy, sortOrder, onToggle }: SortMenuProps) {
  const { t } = useTranslation()
  const isPhone = useMediaQuery('(max-width: 767px)')
  const direction =
    sortOrder === 'asc'
      ? t('library.sort.ascending', 'ascending')
      : t('library.sort.descending', 'descending')
  return (
    <Menu
      trigger={
        isPhone ? (
          <IconButton icon={ArrowUpDown} label={t('library.sort.label', 'Sort')} />
        ) : (
          <Button icon={ArrowUpDown}>{sortLabel(t, sortBy)}</Button>
        )
      }
      items={(['name', 'date', 'category'] as const).map((key) => ({
        label: sortLabel(t, key),
        checked: sortBy === key,
        closes: true,
        detail: sortBy === key && direction,
        onSelect: () => onToggle(key),
      }))}
    />
  )
})
