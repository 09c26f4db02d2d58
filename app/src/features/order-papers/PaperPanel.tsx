import { X } from 'lucide-react'
import type { ReactNode } from 'react'
import { useCurrentUid } from '@/data/auth'
import type { CustomerSnapshot } from '@/data/records/invoices'
import { useTranslation } from '@/i18n'
import { IconButton } from '@/shared/components'
import { DetailHead } from '@/shared/components/ListPage'
import { SignInButton } from '@/shared/components/SignInButton'
import { OrderPaperStatus } from './OrderPaperStatus'

interface PaperPanelProps {
  number: string
  customer: CustomerSnapshot | undefined
  status: string | undefined
  /** The lines of the paper. */
  lines: readonly string[]
  /** Buttons for the open paper. */
  actions: ReactNode
  onClose: () => void
}

/** An open paper beside its list. */
export function PaperPanel({ number, customer, status, lines, actions, onClose }: PaperPanelProps) {
  const { t } = useTranslation()
  const uid = useCurrentUid()
  return (
    <>
      <DetailHead onClose={onClose}>
        <div className="grow">
          <p className="muted">{number || t('orderPapers.status.draft', 'Draft')}</p>
          <h2>{customer?.name || t('invoices.list.noCustomer', 'No customer yet')}</h2>
        </div>
        <IconButton icon={X} label={t('ui.close', 'Close')} onClick={onClose} />
      </DetailHead>
      <div className="ui-detail-body">
        <section>
          <OrderPaperStatus isAlone status={status} />
          {status === 'pending' && !uid && <SignInButton size="sm" />}
        </section>
        <section>
          {lines.slice(0, 8).map((line, index) => (
            // biome-ignore lint/suspicious/noArrayIndexKey: lines may say the same, and none is edited here
            <p key={index} className="clip">
              {line.split('\n')[0]}
            </p>
          ))}
          {lines.length > 8 && <p className="muted">+ {lines.length - 8}</p>}
        </section>
      </div>
      <div className="ui-detail-foot">{actions}</div>
    </>
  )
}
