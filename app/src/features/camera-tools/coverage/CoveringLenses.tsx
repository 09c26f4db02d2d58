import { memo, useMemo, useState } from 'react'
import { rateCoverage } from '@/data/camera-optics'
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
  const [showsAll, setShowsAll] = useState(false)
  // biome-ignore lint/correctness/useExhaustiveDependencies: isFavorite changes with the favourites
  const fitting = useMemo(() => {
    if (!needed) return []
    const lenses = extractLensesFromDevices(catalogLenses(deviceCatalog)).flatMap((lens) => {
      const coverage = rateCoverage(lens.imageCircleMm, needed)
      return coverage.level === 'insufficient' ? [] : [{ lens, coverage }]
    })
    const rank = ({ lens, coverage }: (typeof lenses)[number]) =>
      (isFavorite(lens.id) || isFavorite(lens.name) ? 0 : 2) + (coverage.level === 'full' ? 0 : 1)
    return lenses.sort((a, b) => rank(a) - rank(b))
  }, [deviceCatalog, needed, favoriteIds])
  const found = useMemo(
    () => rankMatches(fitting, query, ({ lens }) => [lens.name, lens.brand]),
    [fitting, query],
  )
  if (!needed || !deviceCatalog) return null
  const count = fitting.filter(({ coverage }) => coverage.level === 'full').length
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
        {(showsAll ? found : found.slice(0, shownAtOnce)).map(({ lens, coverage }) => (
          <LensRow
            key={lens.id}
            name={lens.name}
            imageCircleMm={lens.imageCircleMm}
            coverage={coverage}
            isChosen={lens.name === chosen}
            choose={() => change({ lens: lens.name, imageCircleMm: lens.imageCircleMm })}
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
