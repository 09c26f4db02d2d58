/*
 * Lists catalogue lenses whose image circle covers the sensor or just misses it, and hands a
 * picked one back through change. The list is made in steps, each remembered by itself: lenses
 * with their stars, then rating and grouping for the sensor, then the search. Typing a query
 * therefore repeats only the last step, and another sensor size doesn't read the catalogue again.
 */
import { memo, useMemo, useState } from 'react'
import { type Coverage, rateCoverage } from '@/data/camera-optics'
import { catalogLenses, extractLensesFromDevices } from '@/data/devices'
import { useTranslation } from '@/i18n'
import { Button, SearchField } from '@/shared/components'
import { useFavoriteDevices } from '@/shared/components/DeviceSelectField'
import { useDeviceContext } from '@/shared/contexts/appContexts'
import { rankMatches } from '@/shared/utils/searchUtils'
import type { CoverageSetup } from './coverageSetup'
import { LensRow } from './LensRow'
import './CoveringLenses.css'

const shownAtOnce = 12

interface CoveringLensesProps {
  /** Null while nobody knows the size of the sensor. */
  sensorCircleMm: number | null
  /** Name of the lens above. */
  chosen: string
  change: (fields: Partial<CoverageSetup>) => void
}

/** The lenses of the catalogue that cover the sensor, or nearly: favourites first, then those that cover. */
export const CoveringLenses = memo(function CoveringLenses({
  sensorCircleMm: needed,
  chosen,
  change,
}: CoveringLensesProps) {
  const { t, tPlural } = useTranslation()
  const { deviceCatalog } = useDeviceContext()
  const { favoriteIds, isFavorite } = useFavoriteDevices()
  const [query, setQuery] = useState('')
  // Goes from false to true only, so the full list stays open when the sensor or the query
  // changes.
  const [showsAll, setShowsAll] = useState(false)
  // biome-ignore lint/correctness/useExhaustiveDependencies: isFavorite changes with the favourites
  const lenses = useMemo(
    () =>
      extractLensesFromDevices(catalogLenses(deviceCatalog)).map((lens) => ({
        lens,
        isStarred: isFavorite(lens.id) || isFavorite(lens.name),
      })),
    [deviceCatalog, favoriteIds],
  )
  const fitting = useMemo(() => {
    // Without a sensor size there is nothing to rate against, so the list is empty.
    const rated = needed
      ? lenses.map((entry) => ({ ...entry, ...rateCoverage(entry.lens.imageCircleMm, needed) }))
      : []
    // Filtering keeps the catalogue's order within a group. Lenses rated insufficient are in no
    // group and so drop out.
    const of = (level: Coverage['level'], isStarred: boolean) =>
      rated.filter((entry) => entry.level === level && entry.isStarred === isStarred)
    // Four groups in a row: starred full, starred marginal, other full, other marginal. A
    // favourite that is just short thus stands before a lens that covers but has no star.
    return [true, false].flatMap((isStarred) => [...of('full', isStarred), ...of('marginal', isStarred)])
  }, [lenses, needed])
  const found = useMemo(
    () => rankMatches(fitting, query, ({ lens }) => [lens.name, lens.brand]),
    [fitting, query],
  )
  // Stands below the hooks, which have to run in the same order on each render.
  if (!needed || !deviceCatalog) return null
  // Counts before the search and without the marginal ones: with 9 full and 5 marginal lenses the
  // heading says 9, while 14 rows can be shown, 12 of them at first.
  const count = fitting.filter(({ level }) => level === 'full').length
  return (
    <section className="covering-lenses">
      <header>
        <h2>
          {tPlural('lensCoverage.count', count, {
            one: '{count} lens covers this sensor',
            other: '{count} lenses cover this sensor',
          })}
        </h2>
        {fitting.length > shownAtOnce && (
          <SearchField label={t('lensCoverage.search', 'Find a lens')} value={query} onChange={setQuery} />
        )}
      </header>
      <ul>
        {(showsAll ? found : found.slice(0, shownAtOnce)).map(({ lens, level, spareMm }) => (
          <LensRow
            key={lens.id}
            name={lens.name}
            imageCircleMm={lens.imageCircleMm}
            shortMm={level === 'full' ? 0 : -spareMm}
            isChosen={lens.name === chosen}
            change={change}
          />
        ))}
      </ul>
      {found.length === 0 && fitting.length > 0 && (
        <p className="muted">{t('lensCoverage.noneFound', 'No such lens covers this sensor')}</p>
      )}
      {!showsAll && found.length > shownAtOnce && (
        <Button variant="quiet" onClick={() => setShowsAll(true)}>
          {t('lensCoverage.showAll', 'Show all {count}', { count: found.length })}
        </Button>
      )}
    </section>
  )
})
