import { useTranslation } from '@/i18n'
import { Badge, Checkbox, StatusMark } from '@/shared/components'
import { formatCurrency } from '@/shared/utils/currency'
import { formatQuantity } from '@/shared/utils/quantity'
import type { RequestLine } from './requestLines'
import { UnitsBack } from './UnitsBack'

interface GearRequestItemRowProps {
  line: RequestLine
  currency: string
  /** Says that the owner has less than that on these days. */
  lack?: string | undefined
  /** Lets the owner say whether they can lend it. */
  answer?: { isChecked: boolean; onChange: (isChecked: boolean) => void } | undefined
}

const levels = { pending: 'ring', accepted: 'full', declined: 'struck' } as const

/** One thing that somebody asks for, with its price once there is one. */
export function GearRequestItemRow({ line, currency, lack, answer }: GearRequestItemRowProps) {
  const { t, locale } = useTranslation()
  const { label, quantity, status, rate, counter, parts, returned } = line
  const money = (amount: number) => formatCurrency(amount, currency, { locale })
  const name = label || t('gearRequest.unnamed', 'Without a name')
  const words = {
    pending: t('gearRequest.item.pending', 'Not answered yet'),
    accepted: t('gearRequest.item.accepted', 'Can be lent'),
    declined: t('gearRequest.item.declined', 'Isn’t lent'),
  }[status]
  return (
    <li className={status}>
      {answer ? (
        <Checkbox checked={answer.isChecked} onChange={answer.onChange}>
          {name}
        </Checkbox>
      ) : (
        <>
          <span className="mark" title={words}>
            <StatusMark level={levels[status]} />
            <span className="sr-only">{words}</span>
          </span>
          <span className="name">{name}</span>
        </>
      )}
      {parts && <Badge>{t('gearRequest.set', 'Set')}</Badge>}
      <span className="muted">×{formatQuantity(quantity, locale)}</span>
      {status !== 'declined' && <UnitsBack returned={returned} quantity={quantity} />}
      {lack && <small className="text-warning">{lack}</small>}
      <span className="rate">
        {counter !== null && (
          <small className="muted">
            {t('gearRequest.counterRate', 'wanted: {price}', { price: money(counter) })}
          </small>
        )}
        {rate !== null && rate > 0 && `${money(rate)}/${t('gearRequest.dayShort', 'd')}`}
      </span>
      {parts && parts.length > 0 && (
        <ul>
          {parts.map((part) => (
            <li key={part.id}>
              {part.name}
              {part.quantity > 1 && <span className="muted">×{formatQuantity(part.quantity, locale)}</span>}
            </li>
          ))}
        </ul>
      )}
    </li>
  )
}
