import { Plus } from 'lucide-react'
import { useTranslation } from '@/i18n'
import { EmptyState } from '@/shared/components'
import type { DeviceView } from '../logic/filterDevices'

interface NothingFoundProps {
  query: string
  /** How many the search found in the whole library. */
  foundCount: number
  view: DeviceView
  /** What is looked for may well be in it. */
  isCatalogMissing: boolean
  onShowAll: () => void
  onCreate: () => void
}

/** Says why the list is empty, and leads on. */
export function NothingFound({
  query,
  foundCount,
  view,
  isCatalogMissing,
  onShowAll,
  onCreate,
}: NothingFoundProps) {
  const { t, tPlural } = useTranslation()
  if (query.trim() && foundCount > 0) {
    return (
      <EmptyState
        illustration="search"
        title={t('library.empty.notHere', 'Not in this category')}
        action={{
          label: tPlural('library.empty.showAll', foundCount, {
            one: 'Show {count} device elsewhere',
            other: 'Show {count} devices elsewhere',
          }),
          onClick: onShowAll,
        }}
      />
    )
  }
  if (isCatalogMissing) {
    return (
      <EmptyState
        illustration="case"
        title={t('library.empty.title', 'The catalog is not here yet')}
        description={t(
          'library.empty.offline',
          'It loads when you are online. Your own devices work without it.',
        )}
        action={{ label: t('library.newDevice', 'New device'), icon: Plus, onClick: onCreate }}
      />
    )
  }
  if (query.trim()) {
    return (
      <EmptyState
        illustration="search"
        title={t('devicePicker.nothingFound', 'No device is called “{query}”.', { query: query.trim() })}
        description={t('library.empty.create', 'Describe it once, and every gear list knows it.')}
        action={{ label: t('library.newDevice', 'New device'), icon: Plus, onClick: onCreate }}
      />
    )
  }
  if (view.favoritesOnly) {
    return (
      <EmptyState
        title={t('library.empty.noFavorites', 'No favorites yet')}
        description={t(
          'library.empty.favoritesHint',
          'Press the star of a device, and every list offers it first.',
        )}
        action={{ label: t('library.empty.browse', 'Show all devices'), onClick: onShowAll }}
      />
    )
  }
  if (view.ownOnly) {
    return (
      <EmptyState
        illustration="case"
        title={t('library.empty.noOwn', 'No custom devices yet')}
        description={t('library.empty.create', 'Describe it once, and every gear list knows it.')}
        action={{ label: t('library.newDevice', 'New device'), icon: Plus, onClick: onCreate }}
      />
    )
  }
  return (
    <EmptyState
      title={t('ui.list.nothing', 'Nothing here yet')}
      action={{ label: t('library.empty.browse', 'Show all devices'), onClick: onShowAll }}
    />
  )
}
