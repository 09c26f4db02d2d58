import { Route } from 'lucide-react'
import { type Translate, translatePlural } from '@/i18n'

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
        {translatePlural('drivingMode.route.subtitle', stopCount, {
          one: '{count} stop',
          other: '{count} stops, in order',
        })}
      </p>
      <a className="ui-button drive-maps" href={routeUrl} target="_blank" rel="noreferrer">
        <Route aria-hidden="true" />
        {t('drivingMode.route.open', "Open today's route in Maps")}
      </a>
    </section>
  )
}
