import { ListChecks, Plus, Star } from 'lucide-react'
import { type ReactNode, useState } from 'react'
import { useTranslation } from '@/i18n'
import { Badge, IconButton } from '@/shared/components'
import { useFavoriteDevices } from '@/shared/components/DeviceSelectField/useFavoriteDevices'
import { FixtureThumbnail } from '@/shared/components/fixtures/FixtureThumbnail'
import { classNames } from '@/shared/utils/classNames'
import { symbolName } from './symbolName'
import type { Fixture } from './useFixtures'

interface FixtureListProps {
  title: string
  /** Those that the search text finds. */
  fixtures: readonly Fixture[]
  chosen: Fixture | null
  onChoose: (fixture: Fixture | null) => void
  onAddToGearList: (fixture: Fixture) => void
}

const shownAtOnce = 60

/** Lamps, or what goes in front of them, narrowed by their type, favourites and the gear list. */
export function FixtureList({ title, fixtures, chosen, onChoose, onAddToGearList }: FixtureListProps) {
  const { t } = useTranslation()
  const { isFavorite } = useFavoriteDevices()
  const [type, setType] = useState('')
  const [onlyFavorites, setOnlyFavorites] = useState(false)
  const [onlyListed, setOnlyListed] = useState(false)
  const isStarred = ({ id, name }: Fixture) => isFavorite(id ?? name) || isFavorite(name)
  const searched = onlyFavorites ? fixtures.filter(isStarred) : fixtures
  const counts = new Map<string, number>()
  for (const { symbol } of searched) counts.set(symbol.category, (counts.get(symbol.category) ?? 0) + 1)
  // A chosen type stays in reach when the search leaves nothing of it.
  if (type && !counts.has(type)) counts.set(type, 0)
  const shown = searched.filter(
    ({ symbol, hit }) => (!type || symbol.category === type) && (!onlyListed || hit),
  )
  const chip = (label: ReactNode, isOn: boolean, onClick: () => void, key?: string) => (
    <button key={key} type="button" aria-pressed={isOn} onClick={onClick}>
      {label}
    </button>
  )
  return (
    <section aria-label={title}>
      <h3>{title}</h3>
      <div className="chips">
        {chip(
          <>
            <ListChecks /> {t('plan.light.onlyListed', 'On the gear list')}{' '}
            <small>{searched.filter(({ hit }) => hit).length}</small>
          </>,
          onlyListed,
          () => setOnlyListed(!onlyListed),
        )}
        {chip(
          <>
            <Star /> {t('plan.light.favorites', 'Favorites')}
          </>,
          onlyFavorites,
          () => setOnlyFavorites(!onlyFavorites),
        )}
        {[...counts].map(([category, count]) =>
          chip(
            <>
              {symbolName(category, t)} <small>{count}</small>
            </>,
            type === category,
            () => setType(type === category ? '' : category),
            category,
          ),
        )}
      </div>
      {!shown.length && <p className="muted">{t('plan.light.nothing', 'Nothing fits these filters.')}</p>}
      <ul>
        {shown.slice(0, shownAtOnce).map((fixture) => (
          <li
            key={fixture.id ?? fixture.name}
            className={classNames(fixture.name === chosen?.name && 'is-chosen')}
          >
            <button
              type="button"
              aria-pressed={fixture.name === chosen?.name}
              onClick={() => onChoose(fixture.name === chosen?.name ? null : fixture)}
            >
              <FixtureThumbnail
                category={fixture.symbol.category}
                size={fixture.symbol.size}
                colorTemperature={fixture.symbol.colorTemperature}
                width={44}
                height={44}
              />
              <span className="grow clip">{fixture.name}</span>
            </button>
            {fixture.hit ? (
              <Badge
                tone={fixture.hit.scope === 'temporary' ? 'warning' : 'success'}
                title={t('plan.gearBadgeTitle', 'On the gear list under "{category}"', {
                  category: fixture.hit.categoryName,
                })}
              >
                {fixture.hit.scope === 'temporary'
                  ? t('plan.gearBadgeTemp', 'Temp gear')
                  : fixture.hit.quantity > 1
                    ? t('plan.gearBadgeQty', 'In list ×{count}', { count: fixture.hit.quantity })
                    : t('plan.gearBadgeIn', 'In list')}
              </Badge>
            ) : (
              <IconButton
                icon={Plus}
                size="sm"
                label={t('plan.addToGearList', 'Add {name} to the gear list', { name: fixture.name })}
                onClick={() => onAddToGearList(fixture)}
              />
            )}
          </li>
        ))}
      </ul>
    </section>
  )
}
