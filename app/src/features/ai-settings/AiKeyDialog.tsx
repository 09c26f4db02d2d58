import { useState } from 'react'
import { saveAiKey } from '@/core/ai'
import { aiProviders } from '@/data/ai'
import type { AiProviderId } from '@/data/records/preference-sections/ai'
import { useTranslation } from '@/i18n'
import { FormDialog, Notice } from '@/shared/components'
import { aiFailureText } from '@/shared/components/ai/aiFailureText'
import { PasswordField } from '@/shared/components/PasswordField'
import { useDraft } from '@/shared/hooks/forms/useDraft'
import { showToast } from '@/shared/services/showToast'

/** Asks for a key, and tries it with its provider before it is kept. */
export function AiKeyDialog({ provider, onClose }: { provider: AiProviderId; onClose: () => void }) {
  const { t } = useTranslation()
  const { name, keyPage } = aiProviders[provider]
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
        try {
          const failure = await saveAiKey(provider, apiKey, password)
          if (failure) {
            setFault(aiFailureText(t, failure))
            return false
          }
        } catch (error) {
          setFault(
            (error as Error).message === 'Invalid password'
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
          message: t('billing.services.connected', 'Connected: {name}', { name }),
        })
      },
    },
  )
  const { hasFailed: _, ...shown } = form
  return (
    <FormDialog
      form={shown}
      title={t('billing.services.keyOf', 'Key of {service}', { service: name })}
      action={t('billing.services.connect', 'Connect')}
      onClose={onClose}
    >
      {fault && <Notice tone="error">{fault}</Notice>}
      <p>
        <a className="ui-button" href={keyPage} target="_blank" rel="noreferrer">
          {t('ai.settings.makeKey', 'Make a key there')}
        </a>
      </p>
      <PasswordField kind="new" label={t('billing.services.key', 'API key')} {...form.field('apiKey')} />
      <PasswordField
        label={t('ai.unlock.password', 'Password of your account')}
        {...form.field('password')}
      />
      <p className="muted">
        {t(
          'ai.settings.passwordText',
          'It encrypts the key on this device, and is asked for once after each start.',
        )}
      </p>
    </FormDialog>
  )
}
