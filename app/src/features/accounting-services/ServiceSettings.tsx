/*
 * Shows for each billing provider whether a key is kept, and lets people enter, replace or remove
 * it. Which dialog is open follows from two states that hold a provider name, or null for none:
 * one opens KeyDialog, the other asks before a key is removed. Whether a row counts as configured
 * comes from useServiceKeys alone, so nothing here has to update the rows after a dialog has done
 * its work.
 */
import { KeyRound } from 'lucide-react'
import { useState } from 'react'
import { removeServiceKey, useServiceKeys } from '@/core/accounting-services'
import type { BillingProviderName } from '@/data/accounting-services'
import { billingProviders } from '@/data/accounting-services/services/billingProviders'
import { useCurrentUid } from '@/data/auth'
import { useTranslation } from '@/i18n'
import { Button, ConfirmDialog } from '@/shared/components'
import { SettingsCard, SettingsRow } from '@/shared/components/SettingsCard'
import { reportWarn } from '@/shared/services/logger'
import { showToast } from '@/shared/services/showToast'
import { KeyDialog } from './KeyDialog'

/** Keys of accounting programs that take drafts over. */
export default function ServiceSettings() {
  const { t } = useTranslation()
  const uid = useCurrentUid()
  const known = useServiceKeys() ?? []
  // A name instead of a flag lets one dialog serve all rows, and tells it which provider it is
  // for.
  const [entered, setEntered] = useState<BillingProviderName | null>(null)
  const [removed, setRemoved] = useState<BillingProviderName | null>(null)
  const remove = async (provider: BillingProviderName) => {
    // The question closes at once and doesn't wait for the removal. After that, only a failure is
    // told, by the toast.
    setRemoved(null)
    try {
      // The await keeps a rejection inside this try. The caller discards the promise with void, so
      // an error that got out would be handled by nobody.
      await removeServiceKey(provider, uid)
    } catch (error) {
      reportWarn({ message: 'A key was not removed', error, source: 'ServiceSettings' })
      showToast({
        type: 'error',
        code: 'OFFLINE',
        message: t('billing.services.notRemoved', 'The key is still in the cloud. Try again with a network.'),
      })
    }
  }
  return (
    <SettingsCard
      text={t(
        'billing.services.text',
        'Hand the drafts of a project over from its Budget tab, and go on in the other program. Keys are encrypted with your password before they are kept.',
      )}
    >
      {Object.values(billingProviders).map(({ name, displayName }) => {
        // A kept key gives the row two buttons, a missing one just the button to enter it.
        // Replacing opens the same KeyDialog as entering, so a new key is tested in the same way
        // before it takes the place of the old one.
        const hasKey = known.includes(name)
        return (
          <SettingsRow
            key={name}
            title={displayName}
            description={
              hasKey
                ? t('billing.provider.configured', 'Configured')
                : t('billing.provider.notConfigured', 'Not configured')
            }
          >
            {hasKey && (
              <Button size="sm" variant="quiet" onClick={() => setRemoved(name)}>
                {t('billing.services.remove', 'Remove key')}
              </Button>
            )}
            <Button size="sm" icon={KeyRound} onClick={() => setEntered(name)}>
              {hasKey
                ? t('billing.services.replace', 'Replace key')
                : t('billing.services.enter', 'Enter key')}
            </Button>
          </SettingsRow>
        )
      })}
      {entered && <KeyDialog provider={entered} onClose={() => setEntered(null)} />}
      {removed && (
        <ConfirmDialog
          isOpen
          title={t('billing.services.remove', 'Remove key')}
          message={t(
            'billing.services.removeText',
            'It goes from all your devices. In {service} it stays valid until you delete it there.',
            { service: billingProviders[removed].displayName },
          )}
          confirmText={t('billing.services.remove', 'Remove key')}
          onConfirm={() => void remove(removed)}
          onCancel={() => setRemoved(null)}
        />
      )}
    </SettingsCard>
  )
}
