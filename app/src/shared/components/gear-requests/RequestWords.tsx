import { mailCalledOff } from '@/core/gear-requests'
import type { GearRequest } from '@/data/gear-requests'
import { gearRequestService } from '@/data/gear-requests/services/gearRequestService'
import { type Translate, useTranslation } from '@/i18n'
import { WordsDialog } from './WordsDialog'

/** Steps of a request that go along with some words. */
export type WordsKind = 'halt' | 'decline' | 'cancel'

const steps = {
  halt: gearRequestService.haltGearRequest,
  decline: gearRequestService.declineGearRequest,
  cancel: gearRequestService.cancelGearRequest,
}

function wording(t: Translate, kind: WordsKind, { status, source, requester_name }: GearRequest) {
  const name = requester_name || t('gearRequest.otherSide', 'They')
  const isStranger = source === 'public'
  const heard = t('gearRequest.strangerHears', '{name} gets a mail with your words.', { name })
  return {
    halt: {
      title: t('gearRequest.ask', 'Ask back'),
      description: t(
        'gearRequest.askText',
        'The request waits for seven days. Both of you are reminded before it ends.',
      ),
    },
    decline: {
      title: t('gearRequest.decline', 'Decline'),
      description: isStranger
        ? heard
        : t('gearRequest.declineText', 'The request ends. Say why, if you like.'),
    },
    cancel: {
      title: t('gearRequest.cancel', 'Cancel request'),
      description: isStranger
        ? heard
        : status === 'confirmed'
          ? t('gearRequest.cancelAgreed', 'The other side is asked whether that is fine.')
          : t('gearRequest.cancelText', 'The request ends.'),
    },
  }[kind]
}

interface RequestWordsProps {
  request: GearRequest
  kind: WordsKind
  onClose: () => void
}

/** Asks back, declines or cancels. Whoever has no account hears of the end by mail. */
export function RequestWords({ request, kind, onClose }: RequestWordsProps) {
  const { t } = useTranslation()
  const send = async (message: string) => {
    const answer = await steps[kind](request.id, request.version, message)
    if (answer.error === null && kind !== 'halt') await mailCalledOff(request)
    return answer
  }
  return (
    <WordsDialog
      requestId={request.id}
      {...wording(t, kind, request)}
      isNeeded={kind === 'halt'}
      onSend={send}
      onClose={onClose}
    />
  )
}
