import { Route } from 'lucide-react'
import type { Translate } from '@/i18n'

interface DayRouteCardProps {
  routeUrl: string
  stopCount: number
  t: Translate
}

/** The whole day as one drive. */
export function DayRouteCard({ routeUrl, stopCount, t }: DayRouteCardProps) {
  if (!routeUrl) return null
  return (
    <section className="ui-card drive-card">
      <h2>{t('drivingMode.route.title', "Today's route")}</h2>
      <p className="secondary">
        {t('drivingMode.route.subtitle', '{count} stops, in order', { count: stopCount })}
      </p>
      <a className="ui-button drive-maps" href={routeUrl} target="_blank" rel="noreferrer">
        <Route aria-hidden="true" />
        {t('drivingMode.route.open', "Open today's route in Maps")}
      </a>
    </section>
  )
}
