import { dayNumber } from '@common/wallTime'
import { ExternalLink } from 'lucide-react'
import type { SearchHit, SearchSurroundings } from '@/core/search'
import { ButtonLink, Tapes } from '@/shared/components'
import { formatDate } from '@/shared/utils/dates'
import { buildResultMeta } from './buildResultMeta'

interface ResultPanelProps {
  hit: SearchHit
  surroundings: SearchSurroundings
  onOpen: () => void
}

/** A day comes as it is stored. */
const asRead = (value: string) => (Number.isNaN(dayNumber(value)) ? value : formatDate(value))

/** Facts of the selected result, as they are now. */
export function ResultPanel({ hit: { kind, entry }, surroundings, onOpen }: ResultPanelProps) {
  const { t } = surroundings
  const result = kind.toResult(entry, surroundings)
  const { name, to, cameras = [] } = result
  return (
    <aside className="panel ui-card" aria-label={name}>
      <header>
        <p className="caps">{kind.title(t)}</p>
        <h2>{name}</h2>
      </header>
      <dl className="ui-facts">
        {buildResultMeta(result, t).map(({ label, value }) => (
          <div key={label}>
            <dt className="muted">{label}</dt>
            <dd>{asRead(value)}</dd>
          </div>
        ))}
        {cameras.length > 0 && (
          <div>
            <dt className="muted">{t('search.meta.cameras', 'Cameras')}</dt>
            <dd>
              <Tapes cameras={cameras} />
            </dd>
          </div>
        )}
      </dl>
      <footer>
        <ButtonLink variant="primary" className="grow" to={to} onClick={onOpen}>
          {t('search.open', 'Open')} <kbd>↵</kbd>
        </ButtonLink>
        <a
          className="ui-button icon"
          href={to}
          target="_blank"
          rel="noreferrer"
          aria-label={t('search.openNewTab', 'Open in a new tab')}
          title={t('search.openNewTab', 'Open in a new tab')}
        >
          <ExternalLink />
        </a>
      </footer>
    </aside>
  )
}
