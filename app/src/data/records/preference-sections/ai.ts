import { ownValue } from '@/shared/utils/plain'
import { text } from '@/shared/utils/shape'
import { preferenceSection } from '../../recordSection'

export const aiProviderIds = ['anthropic', 'openai', 'gemini'] as const
export type AiProviderId = (typeof aiProviderIds)[number]

/** What people let an AI do for them. Their keys are kept elsewhere, encrypted. */
export interface AiSettings {
  /** Nothing is sent to an AI unless this is on. */
  isEnabled: boolean
  readsReceipts: boolean
  provider: AiProviderId
  /** Models that somebody chose in place of a provider's standard. */
  models: Partial<Record<AiProviderId, string>>
}

declare module '@/data/records/preferences' {
  interface Preferences {
    ai?: AiSettings
  }
}

export const ai = preferenceSection('ai', {
  read: (stored): AiSettings => ({
    isEnabled: ownValue(stored, 'isEnabled') === true,
    readsReceipts: ownValue(stored, 'readsReceipts') === true,
    provider: aiProviderIds.find((id) => id === ownValue(stored, 'provider')) ?? 'anthropic',
    models: Object.fromEntries(
      aiProviderIds.flatMap((id) => {
        const model = text(ownValue(ownValue(stored, 'models'), id)).trim()
        return model ? [[id, model]] : []
      }),
    ),
  }),
})
