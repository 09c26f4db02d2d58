import { useTranslation } from '@/i18n'
import { Skeleton } from '@/shared/components'
import '../ProjectList.css'

const cards = [1, 2, 3, 4]

/** While the projects of this user come from the cloud for the first time. */
export function LoadingCards() {
  const { t } = useTranslation()
  return (
    <div className="project-grid" role="status" aria-label={t('dashboard.loading', 'Loading projects')}>
      {cards.map((card) => (
        <div key={card} className="ui-card grid gap-3 p-4">
          <Skeleton width="55%" height={18} />
          <Skeleton lines={3} />
        </div>
      ))}
    </div>
  )
}
