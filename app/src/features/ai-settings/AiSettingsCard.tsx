import { KeyRound } from 'lucide-react'
import { useState } from 'react'
import { removeAiKey, useAiIntegration, useAiKeys } from '@/core/ai'
import { updateSingle, useSingle } from '@/core/records'
import { aiProviders } from '@/data/ai'
import { useCurrentUid } from '@/data/auth'
import { type AiSettings, aiProviderIds } from '@/data/records/preference-sections/ai'
import { preferences } from '@/data/records/preferences'
import { useTranslation } from '@/i18n'
import { Button, ConfirmDialog, Notice, Select, TextField, ToggleSwitch } from '@/shared/components'
import { AiNotice } from '@/shared/components/ai/AiNotice'
import { SettingsCard, SettingsRow } from '@/shared/components/SettingsCard'
import { reportWarn } from '@/shared/services/logger'
import { showToast } from '@/shared/services/showToast'
import { AiKeyDialog } from './AiKeyDialog'

const unset: AiSettings = { isEnabled: false, readsReceipts: false, provider: 'anthropic', models: {} }

/** What people let an AI of their own read for them. */
export default function AiSettingsCard() {
  const { t } = useTranslation()
  const uid = useCurrentUid()
  const { ai = unset } = useSingle(preferences)
  const [isAsking, setIsAsking] = useState(false)
  const change = (changes: Partial<AiSettings>) =>
    updateSingle(preferences, (own) => ({ ...own, ai: { ...unset, ...own.ai, ...changes } }))
  const use = t('ai.settings.use', 'Let an AI read papers')
  return (
    <SettingsCard
      id="ai"
      text={t(
        'ai.settings.text',
        'It reads receipts, invoices, quotes and call sheets with your own key. You check everything before it counts.',
      )}
    >
      {uid ? (
        <>
          <div className="settings-row">
            <ToggleSwitch
              aria-label={use}
              label={
                <>
                  {use}
                  <small className="muted">
                    {t('ai.settings.off', 'While this is off, nothing is sent to any provider.')}
                  </small>
                </>
              }
              checked={ai.isEnabled}
              onChange={() => (ai.isEnabled ? change({ isEnabled: false }) : setIsAsking(true))}
            />
          </div>
          {ai.isEnabled && <Provider ai={ai} change={change} />}
        </>
      ) : (
        <Notice>{t('ai.settings.signIn', 'Sign in to use an AI.')}</Notice>
      )}
      <ConfirmDialog
        isOpen={isAsking}
        isBinding
        title={t('ai.settings.consentTitle', 'Let an AI read your papers?')}
        message={t(
          'ai.settings.consentText',
          'What you have it read is sent to the provider that you choose, with all names and sums on the paper. The provider bills your key, and its terms hold. You can switch this off at any time.',
        )}
        confirmText={t('ai.settings.agree', 'Switch on')}
        onCancel={() => setIsAsking(false)}
        onConfirm={() => {
          change({ isEnabled: true })
          setIsAsking(false)
        }}
      />
    </SettingsCard>
  )
}

interface ProviderProps {
  ai: AiSettings
  change: (changes: Partial<AiSettings>) => void
}

function Provider({ ai, change }: ProviderProps) {
  const { t } = useTranslation()
  const keys = useAiKeys()
  const { isLocked } = useAiIntegration()
  const [dialog, setDialog] = useState<'key' | 'remove' | null>(null)
  const { provider, models, readsReceipts } = ai
  const { name, standardModel } = aiProviders[provider]
  const hasKey = keys?.includes(provider) ?? false
  const remove = async () => {
    setDialog(null)
    try {
      await removeAiKey(provider)
    } catch (error) {
      reportWarn({ message: 'A key was not removed', error, source: 'AiSettingsCard' })
      showToast({
        type: 'error',
        message: t('billing.services.notRemoved', 'The key is still in the cloud. Try again with a network.'),
      })
    }
  }
  const reads = t('ai.settings.receipts', 'Read receipts with it')
  const removeText = t('billing.services.remove', 'Remove key')
  return (
    <>
      <div className="settings-row flex-wrap">
        <Select
          className="grow basis-56"
          label={t('ai.settings.provider', 'Provider')}
          value={provider}
          options={aiProviderIds.map((id) => ({ value: id, label: aiProviders[id].name }))}
          onChange={(next) => change({ provider: next })}
        />
        <TextField
          className="grow basis-56"
          label={t('ai.settings.model', 'Model')}
          placeholder={standardModel}
          spellCheck={false}
          autoCapitalize="none"
          value={models[provider] ?? ''}
          onChange={(model) => change({ models: { ...models, [provider]: model } })}
        />
      </div>
      <SettingsRow
        title={t('billing.services.keyOf', 'Key of {service}', { service: name })}
        description={
          hasKey
            ? t('billing.provider.configured', 'Configured')
            : t('billing.provider.notConfigured', 'Not configured')
        }
      >
        {hasKey && (
          <Button size="sm" variant="quiet" onClick={() => setDialog('remove')}>
            {removeText}
          </Button>
        )}
        <Button size="sm" icon={KeyRound} onClick={() => setDialog('key')}>
          {hasKey ? t('billing.services.replace', 'Replace key') : t('billing.services.enter', 'Enter key')}
        </Button>
      </SettingsRow>
      {hasKey && isLocked && <AiNotice />}
      <div className="settings-row">
        <ToggleSwitch
          aria-label={reads}
          label={
            <>
              {reads}
              <small className="muted">
                {t(
                  'ai.settings.receiptsText',
                  'Each new receipt is sent with its photo. Otherwise this device alone reads them.',
                )}
              </small>
            </>
          }
          checked={readsReceipts}
          onChange={() => change({ readsReceipts: !readsReceipts })}
        />
      </div>
      {dialog === 'key' && <AiKeyDialog provider={provider} onClose={() => setDialog(null)} />}
      <ConfirmDialog
        isOpen={dialog === 'remove'}
        title={removeText}
        message={t(
          'billing.services.removeText',
          'It goes from all your devices. In {service} it stays valid until you delete it there.',
          { service: name },
        )}
        confirmText={removeText}
        onConfirm={() => void remove()}
        onCancel={() => setDialog(null)}
      />
    </>
  )
}
