/*
 * Renders the groups of accounting tiles as links, each with an icon, a fact or description and an
 * optional count. A tile appears only if its address belongs to a registered page that fits the
 * way the company determines its profit. Facts and counts load on their own behind Suspense, so a
 * slow one does not hold back the rest of the grid.
 */
import { ChevronRight } from 'lucide-react'
import { type ComponentType, Suspense, use } from 'react'
import { Link } from 'react-router'
import { useResolvedAccountingProfile } from '@/core/companies'
import { useTranslation } from '@/i18n'
import { ErrorBoundary } from '@/shared/components/ErrorBoundary'
import { type FeatureRoute, PagesContext } from '@/shared/contexts/registries'
import { lazyWithRetry } from '@/shared/utils/lazyWithRetry'
import { tileFacts } from './TileFact'
import { type HubTile, hubGroups } from './tiles'

/**
 * Lazy components by page path, kept outside React. Creating one during each render would give a
 * new component type every time, and React would mount it and load it again.
 */
const counts = new Map<string, ComponentType>()

/** Counts what waits on a page, as the list beside the other pages does. */
function countOf({ path, place }: FeatureRoute): ComponentType | undefined {
  // Pages without loadCount get no entry, so the lookup below returns undefined and the tile shows
  // no count.
  if (place?.loadCount && !counts.has(path))
    counts.set(path, lazyWithRetry(place.loadCount, { componentName: `count of ${path}` }))
  return counts.get(path)
}

function Tile({ tile, page }: { tile: HubTile; page: FeatureRoute }) {
  const { t } = useTranslation()
  const { id, to, titleKey, titleFallback, descriptionKey, descriptionFallback } = tile
  const Icon = page.place?.icon
  // Undefined for tiles without an entry in tileFacts, which then show their description.
  const Fact = tileFacts[id]
  const Count = countOf(page)
  const description = t(descriptionKey, descriptionFallback)
  return (
    <Link to={to}>
      {Icon && <Icon />}
      <span className="grow">
        <b>{t(titleKey, titleFallback)}</b>
        <small className="secondary">
          {Fact ? (
            <Suspense fallback={description}>
              <Fact />
            </Suspense>
          ) : (
            description
          )}
        </small>
      </span>
      {Count && (
        <ErrorBoundary fallback={null}>
          <Suspense fallback={null}>
            <Count />
          </Suspense>
        </ErrorBoundary>
      )}
      <ChevronRight className="chevron" aria-hidden="true" />
    </Link>
  )
}

/** Every area of accounting with its state. */
export function TileGrid() {
  const { t } = useTranslation()
  const pages = use(PagesContext)
  const isBilanz = useResolvedAccountingProfile()?.gewinnermittlungsart === 'bilanz'
  // Pages marked isOfBilanz are found only when the profile says "bilanz"; other pages are found
  // either way.
  const pageOf = (to: string) =>
    pages.find(({ path, place }) => path === to && (isBilanz || !place?.isOfBilanz))
  return (
    <nav className="ui-card hub-tiles" aria-label={t('navigation.pages.accounting', 'Accounting')}>
      {hubGroups.map(({ id, title, tiles }) => (
        <div key={id}>
          <p className="caps">{t(`accounting.group.${id}`, title)}</p>
          {tiles.map((tile) => {
            const page = pageOf(tile.to)
            // Without a page there is neither a route to link to nor an icon, so the tile is left
            // out.
            return page && <Tile key={tile.id} tile={tile} page={page} />
          })}
        </div>
      ))}
    </nav>
  )
}
