import { useState } from 'react'
import { saveServiceKey } from '@/core/accounting-services'
import type { BillingProviderName } from '@/data/accounting-services'
import { billingProviders } from '@/data/accounting-services/services/billingProviders'
import { useCurrentUid } from '@/data/auth'
import { useTranslation } from '@/i18n'
import { FormDialog, Notice } from '@/shared/components'
import { PasswordField } from '@/shared/components/PasswordField'
import { useDraft } from '@/shared/hooks/forms/useDraft'
import { showToast } from '@/shared/services/showToast'

/** Asks for a key, and tries it before it is kept. */
export function KeyDialog({ provider, onClose }: { provider: BillingProviderName; onClose: () => void }) {
  const { t } = useTranslation()
  const uid = useCurrentUid()
  const adapter = billingProviders[provider]
  const { displayName: service } = adapter
  const [fault, setFault] = useState('')
  const form = useDraft(
    { apiKey: '', password: '' },
    {
      name: null,
      check: ({ apiKey, password }) => ({
        apiKey: !apiKey.trim() && t('billing.services.needsKey', 'Enter the key.'),
        password: !password && t('billing.services.needsPassword', 'Enter a password.'),
      }),
      async save(_, { apiKey, password }) {
        setFault('')
        const test = await adapter.testConnection({ apiKey: apiKey.trim() })
        if (!test.success) {
          setFault(
            test.errorCode === 'UNAUTHORIZED'
              ? t('billing.services.wrongKey', '{service} does not know this key.', { service })
              : t('billing.services.noAnswer', '{service} did not answer. Nothing was kept.', { service }),
          )
          return false
        }
        try {
          await saveServiceKey(provider, apiKey.trim(), password, uid)
        } catch (error) {
          const isWrong = (error as Error).message.startsWith('Password verification failed')
          setFault(
            isWrong
              ? t(
                  'billing.services.otherPassword',
                  'The key that is kept has another password. Enter that one, or remove the key first.',
                )
              : t('billing.services.notKept', 'The key could not be kept on this device.'),
          )
          return false
        }
        showToast({
          type: 'success',
          message: t('billing.services.connected', 'Connected: {name}', { name: test.identity }),
        })
      },
    },
  )
  const { hasFailed: _, ...shown } = form
  return (
    <FormDialog
      form={shown}
      title={t('billing.services.keyOf', 'Key of {service}', { service })}
      action={t('billing.services.connect', 'Connect')}
      onClose={onClose}
    >
      {fault && <Notice tone="error">{fault}</Notice>}
      <PasswordField kind="new" label={t('billing.services.key', 'API key')} {...form.field('apiKey')} />
      <PasswordField
        label={t('billing.services.password', 'Password for this key')}
        {...form.field('password')}
      />
      <p className="muted">
        {t(
          'billing.services.passwordText',
          'It encrypts the key, and is asked for when you hand something over.',
        )}{' '}
        {uid &&
          t(
            'billing.services.accountPassword',
            'Take the one of your account: when you change that, the key follows.',
          )}
      </p>
    </FormDialog>
  )
}
