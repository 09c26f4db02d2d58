import { saveAiKey } from '@/core/ai'
import { aiProviders } from '@/data/ai'
import type { AiProviderId } from '@/data/records/preference-sections/ai'
import { useTranslation } from '@/i18n'
import { ApiKeyDialog } from '@/shared/components/ApiKeyDialog'
import { aiFailureText } from '@/shared/components/ai/aiFailureText'

/** Asks for the key of a provider of AI. */
export function AiKeyDialog({ provider, onClose }: { provider: AiProviderId; onClose: () => void }) {
  const { t } = useTranslation()
  const { name, keyPage } = aiProviders[provider]
  return (
    <ApiKeyDialog
      service={name}
      passwordLabel={t('ai.unlock.password', 'Password of your account')}
      passwordText={t(
        'ai.settings.passwordText',
        'It encrypts the key on this device, and is asked for once after each start.',
      )}
      save={async (apiKey, password) => {
        const failure = await saveAiKey(provider, apiKey, password)
        return failure ? { fault: aiFailureText(t, failure) } : { identity: name }
      }}
      onClose={onClose}
    >
      <p>
        <a className="ui-button" href={keyPage} target="_blank" rel="noreferrer">
          {t('ai.settings.makeKey', 'Make a key there')}
        </a>
      </p>
    </ApiKeyDialog>
  )
}
