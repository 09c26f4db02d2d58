/*
 * Turns the status of either kind of paper into a translated label with a symbol. Missing statuses
 * are shown as drafts, and unknown ones appear under their raw name.
 */
import { useTranslation } from '@/i18n'
import { Status, type StatusLevel } from '@/shared/components'

/**
 * 'pending' and 'sent' are absent on purpose of the fallback below: they get 'half', as does a
 * status unknown here.
 */
const levels: Readonly<Record<string, StatusLevel>> = {
  draft: 'ring',
  acknowledged: 'full',
  delivered: 'full',
  returned: 'full',
  expired: 'struck',
  cancelled: 'struck',
  superseded: 'struck',
}

/** How far an order confirmation or a delivery note has come. */
export function OrderPaperStatus({
  status = 'draft',
  isAlone = false,
}: {
  status?: string | undefined
  /**
   * Set where the status stands by itself, as in the editor's header; otherwise it is drawn
   * compact.
   */
  isAlone?: boolean
}) {
  const { t } = useTranslation()
  // Built inside the component because the labels depend on the current language. Only 'delivered'
  // isn't quiet: that gear is still out with a customer.
  const names: Readonly<Record<string, string>> = {
    draft: t('orderPapers.status.draft', 'Draft'),
    pending: t('orderPapers.status.pending', 'Waiting for its number'),
    sent: t('orderPapers.status.sent', 'Final'),
    acknowledged: t('orderPapers.status.acknowledged', 'Acknowledged'),
    expired: t('orderPapers.status.expired', 'Expired'),
    delivered: t('orderPapers.status.delivered', 'Delivered'),
    returned: t('orderPapers.status.returned', 'Returned'),
    cancelled: t('orderPapers.status.cancelled', 'Canceled'),
    superseded: t('orderPapers.status.superseded', 'Replaced'),
  }
  return (
    <Status level={levels[status] ?? 'half'} compact={!isAlone} isQuiet={status !== 'delivered'}>
      {names[status] ?? status}
    </Status>
  )
}
