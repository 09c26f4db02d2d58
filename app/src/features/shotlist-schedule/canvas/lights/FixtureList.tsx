/*
 * Shows fixtures as rows that can be chosen, with chips that narrow them. The favourites filter
 * comes first, and its result feeds both the numbers on the chips and the later filters by type
 * and gear list. The choice itself belongs to the parent and comes back through props, while the
 * filters are state of this component. A lamp that was only typed is added as an extra row after
 * the others.
 */
import { ListChecks, Plus, Star } from 'lucide-react'
import { type ReactNode, useState } from 'react'
import { useTranslation } from '@/i18n'
import { Badge, IconButton } from '@/shared/components'
import { useFavoriteDevices } from '@/shared/components/DeviceSelectField'
import { FixtureThumbnail } from '@/shared/components/fixtures/FixtureThumbnail'
import { classNames } from '@/shared/utils/classNames'
import { GearListBadge } from './GearListBadge'
import { symbolName } from './symbolName'
import type { Fixture } from './useLightLibraryLists'

interface FixtureListProps {
  title: string
  /** The fixtures that the search text finds. */
  fixtures: readonly Fixture[]
  /** What was searched for, as a lamp that no library has: the one on the bedside table. */
  typed?: Fixture
  chosen: Fixture | null
  onChoose: (fixture: Fixture | null) => void
  onAddToGearList: (fixture: Fixture) => void
}

/**
 * Limits only the rows that are rendered. The numbers on the chips still count what lies beyond
 * it, and a typed lamp comes on top as one more row.
 */
const shownAtOnce = 60
/**
 * The first fixture decides how to compare: with an id only the ids count, without one the names
 * do. Nothing chosen matches nothing.
 */
const isSame = (one: Fixture | null, other: Fixture) =>
  !!one && (one.id ? one.id === other.id : one.name === other.name)

/** Lamps, or what goes in front of them, narrowed by their type, favourites and the gear list. */
export function FixtureList(props: FixtureListProps) {
  const { title, fixtures, typed, chosen, onChoose, onAddToGearList } = props
  const { t } = useTranslation()
  const { isFavorite } = useFavoriteDevices()
  const [type, setType] = useState('')
  const [onlyFavorites, setOnlyFavorites] = useState(false)
  const [onlyListed, setOnlyListed] = useState(false)
  // A favourite may be kept under the id or under the name, so both are tried.
  const isStarred = ({ id, name }: Fixture) => isFavorite(id ?? name) || isFavorite(name)
  const searched = onlyFavorites ? fixtures.filter(isStarred) : fixtures
  const counts = new Map<string, number>()
  // Counted before the type and gear list filters, so the other types keep their chips and numbers
  // while one is chosen.
  for (const { symbol } of searched) counts.set(symbol.category, (counts.get(symbol.category) ?? 0) + 1)
  // A chosen type stays in reach when the search leaves nothing of it.
  if (type && !counts.has(type)) counts.set(type, 0)
  // Whoever changes a lamp sees first which one it is.
  const [before] = useState(chosen)
  // The filter returns a new array, so the sort leaves the fixtures of the parent in their order.
  // If the first is the earlier lamp and the second is not, the result is 0 - 1 = -1 and it moves
  // to the front; the rest compare as 0 and stay as they were.
  const shown = searched
    .filter(({ symbol, hit }) => (!type || symbol.category === type) && (!onlyListed || hit))
    .sort((first, second) => Number(isSame(before, second)) - Number(isSame(before, first)))
  // Compared with all found fixtures, not just the shown ones: a name that a filter hides doesn't
  // come back as a typed lamp. Case makes no difference.
  const hasTyped = typed && !fixtures.some(({ name }) => name.toLowerCase() === typed.name.toLowerCase())
  // The second parameter changes only the visible text of the row. Choosing it or adding it to the
  // gear list still passes the fixture itself.
  const row = (fixture: Fixture, name = fixture.name) => {
    // Pressing the chosen row again hands null to the parent, which clears the choice.
    const isChosen = isSame(chosen, fixture)
    const { category, size, colorTemperature } = fixture.symbol
    return (
      <li key={fixture.id ?? fixture.name} className={classNames(isChosen && 'is-chosen')}>
        <button type="button" aria-pressed={isChosen} onClick={() => onChoose(isChosen ? null : fixture)}>
          <FixtureThumbnail {...{ category, size, colorTemperature }} width={44} height={44} />
          <span className="grow clip">{name}</span>
          {fixture.isOwn && fixture !== typed && <Badge>{t('plan.light.own', 'Own')}</Badge>}
        </button>
        {fixture.hit ? (
          <GearListBadge hit={fixture.hit} />
        ) : (
          <IconButton
            className="add"
            icon={Plus}
            size="sm"
            label={t('plan.addToGearList', 'Add {name} to the gear list', { name: fixture.name })}
            onClick={() => onAddToGearList(fixture)}
          />
        )}
      </li>
    )
  }
  return (
    <section aria-label={title}>
      <h3>{title}</h3>
      <div className="chips">
        <LightFilterChip isActive={onlyListed} onClick={() => setOnlyListed(!onlyListed)}>
          <ListChecks /> {t('plan.light.onlyListed', 'On the gear list')}{' '}
          <small>{searched.filter(({ hit }) => hit).length}</small>
        </LightFilterChip>
        <LightFilterChip isActive={onlyFavorites} onClick={() => setOnlyFavorites(!onlyFavorites)}>
          <Star /> {t('plan.light.favorites', 'Favorites')}
        </LightFilterChip>
        {[...counts].map(([category, count]) => (
          <LightFilterChip
            key={category}
            isActive={type === category}
            onClick={() => setType(type === category ? '' : category)}
          >
            {symbolName(category, t)} <small>{count}</small>
          </LightFilterChip>
        ))}
      </div>
      {!shown.length && !hasTyped && (
        <p className="muted">{t('plan.light.nothing', 'Nothing fits these filters.')}</p>
      )}
      <ul>
        {shown.slice(0, shownAtOnce).map((fixture) => row(fixture))}
        {hasTyped && row(typed, t('plan.light.typed', '“{name}”, as typed', { name: typed.name }))}
      </ul>
    </section>
  )
}

interface LightFilterChipProps {
  isActive: boolean
  onClick: () => void
  children: ReactNode
}

const LightFilterChip = ({ isActive, onClick, children }: LightFilterChipProps) => (
  <button type="button" aria-pressed={isActive} onClick={onClick}>
    {children}
  </button>
)
