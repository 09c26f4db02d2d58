/*
 * Tries a key against the chosen service and stores it only when the service accepts it. The
 * provider name picks the adapter, which names the service and tests the key; a key that passes
 * goes to saveServiceKey with the password and the id of the user. ApiKeyDialog gets back either
 * an identity or a fault in words.
 */
import { saveServiceKey } from '@/core/accounting-services'
import type { BillingProviderName } from '@/data/accounting-services'
import { billingProviders } from '@/data/accounting-services/services/billingProviders'
import { useCurrentUid } from '@/data/auth'
import { useTranslation } from '@/i18n'
import { ApiKeyDialog } from '@/shared/components/ApiKeyDialog'

/** Asks for the key of a service that writes invoices. */
export function KeyDialog({ provider, onClose }: { provider: BillingProviderName; onClose: () => void }) {
  const { t } = useTranslation()
  const uid = useCurrentUid()
  const adapter = billingProviders[provider]
  const { displayName: service } = adapter
  return (
    <ApiKeyDialog
      service={service}
      passwordLabel={t('billing.services.password', 'Password for this key')}
      passwordText={
        <>
          {t(
            'billing.services.passwordText',
            'It encrypts the key, and is asked for when you hand something over.',
          )}{' '}
          {uid &&
            t(
              'billing.services.accountPassword',
              'Take the one of your account: when you change that, the key follows.',
            )}
        </>
      }
      save={async (apiKey, password) => {
        // The test comes before the save, so a refused key never gets to saveServiceKey.
        const test = await adapter.testConnection({ apiKey })
        if (test.success) {
          await saveServiceKey(provider, apiKey, password, uid)
          return { identity: test.identity }
        }
        // Just UNAUTHORIZED blames the key; any other code reads as a service that did not answer.
        // An error thrown by the test or the save isn't caught here and goes on to ApiKeyDialog.
        return {
          fault:
            test.errorCode === 'UNAUTHORIZED'
              ? t('billing.services.wrongKey', '{service} does not know this key.', { service })
              : t('billing.services.noAnswer', '{service} did not answer. Nothing was kept.', { service }),
        }
      }}
      onClose={onClose}
    />
  )
}
