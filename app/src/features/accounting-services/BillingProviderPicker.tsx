import { BookText, ReceiptText } from 'lucide-react'
import type { BillingProviderName } from '@/data/accounting-services'
import type { Translate } from '@/i18n'
import './BillingProviderPicker.css'

interface BillingProviderPickerProps {
  t: Translate
  selectedProvider: BillingProviderName
  configuredProviders: readonly { name: string }[]
  onProviderChange: (name: BillingProviderName) => void
  disabled?: boolean
}

/** Which accounting program gets something. */
export function BillingProviderPicker({
  t,
  selectedProvider,
  configuredProviders,
  onProviderChange,
  disabled = false,
}: BillingProviderPickerProps) {
  const providers = [
    { name: 'lexware', title: t('billing.provider.lexware', 'Lexware Office'), icon: BookText },
    { name: 'sevdesk', title: t('billing.provider.sevdesk', 'sevDesk'), icon: ReceiptText },
  ] as const
  return (
    <div className="billing-providers">
      {providers.map(({ name, title, icon: Icon }) => (
        <button
          key={name}
          type="button"
          aria-pressed={name === selectedProvider}
          disabled={disabled}
          onClick={() => onProviderChange(name)}
        >
          <Icon aria-hidden="true" />
          <span>
            <b>{title}</b>
            <small className="muted">
              {configuredProviders.some((one) => one.name === name)
                ? t('billing.provider.configured', 'Configured')
                : t('billing.provider.notConfigured', 'Not configured')}
            </small>
          </span>
        </button>
      ))}
    </div>
  )
}
