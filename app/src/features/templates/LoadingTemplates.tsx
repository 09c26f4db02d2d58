import { useTranslation } from '@/i18n'
import { Skeleton } from '@/shared/components'

const cards = [1, 2, 3]

export function LoadingTemplates() {
  const { t } = useTranslation()
  return (
    <div
      role="status"
      aria-label={t('templates.loading', 'Loading templates')}
      className="grid grid-cols-[repeat(auto-fill,minmax(min(340px,100%),1fr))] gap-4"
    >
      {cards.map((card) => (
        <div key={card} className="ui-card flex gap-3 p-4">
          <Skeleton width={48} height={48} />
          <div className="grid flex-1 gap-2">
            <Skeleton width="60%" height={18} />
            <Skeleton lines={3} />
          </div>
        </div>
      ))}
    </div>
  )
}
