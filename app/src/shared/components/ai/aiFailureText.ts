import type { AiFailure } from '@/data/ai'
import type { Translate } from '@/i18n'

/** What went wrong with the AI, and what helps. */
export const aiFailureText = (t: Translate, failure: AiFailure): string =>
  ({
    off: t('ai.failure.off', 'AI is switched off.'),
    locked: t('ai.failure.locked', 'The AI needs your password first.'),
    notSignedIn: t('ai.failure.notSignedIn', 'Sign in again to use the AI.'),
    network: t('ai.failure.network', 'The AI can’t be reached. Try again with a network.'),
    invalidKey: t(
      'ai.failure.invalidKey',
      'The provider does not accept this key. Check it in the settings.',
    ),
    rateLimited: t(
      'ai.failure.rateLimited',
      'The provider takes no more questions now. Wait a minute, or check the credit of your key there.',
    ),
    unavailable: t('ai.failure.unavailable', 'The provider is out of order. Try again later.'),
    badResponse: t(
      'ai.failure.badResponse',
      'The AI gave no answer of use. Check model and credit, or type it in.',
    ),
    aborted: t('ai.failure.aborted', 'Stopped'),
  })[failure]
