import { useState } from 'react'
import { askCollab } from '@/core/collab/askCollab'
import {
  type LinkAnswer,
  type LinkSecrets,
  type OpenedContract,
  openSigningLink,
} from '@/data/contracts/services/externalSigning'
import { useTranslation } from '@/i18n'
import { PasswordField } from '@/shared/components/PasswordField'
import { PostalCodeForm, type StillClosed } from '@/shared/components/public-document'
import { contractRefusal } from './contractRefusal'

export interface OpenedLink extends OpenedContract {
  secrets: LinkSecrets
}

interface LinkChallengeProps {
  token: string
  /** What the server said of the link at first. */
  first: LinkAnswer
  onOpened: (opened: OpenedLink) => void
  onEnded: (code: string) => void
}

/** Asks for what only the contractor knows: a postal code, a password or both. */
export function LinkChallenge({ token, first, onOpened, onEnded }: LinkChallengeProps) {
  const { t } = useTranslation()
  const asks = first.state === 'closed' ? first : { requiresPostalCode: true, requiresPassword: true }
  const [password, setPassword] = useState('')
  const wrong = () => {
    const { title, description } = contractRefusal('wrong', t)
    // The advice names only what was asked for.
    const advice = !asks.requiresPostalCode
      ? t('contracts.link.wrongPassword', 'Check the password.')
      : !asks.requiresPassword
        ? t('contracts.link.wrongCode', 'Check the postal code of your address.')
        : description
    return `${title}. ${advice}`
  }
  const open = async (postalCode: string): Promise<StillClosed | undefined> => {
    const secrets = { postalCode, password }
    const answer = await askCollab((client) => openSigningLink(client, token, secrets))
    if (answer.state === 'open') onOpened({ ...answer, secrets })
    else if (answer.state === 'refused') {
      if (answer.code === 'locked') return { lockedSeconds: answer.lockedSeconds }
      if (answer.code === 'wrong') return { problem: wrong() }
      onEnded(answer.code)
    }
    return undefined
  }
  return (
    <PostalCodeForm
      title={t('contracts.link.title', 'A contract for you')}
      intro={t('contracts.link.intro', 'Only you can open it. You need no account to read and sign.')}
      submitText={t('contracts.link.open', 'Open contract')}
      asksPostalCode={asks.requiresPostalCode}
      closed={first.state === 'refused' ? { lockedSeconds: first.lockedSeconds } : undefined}
      onOpen={open}
    >
      {asks.requiresPassword && (
        <PasswordField
          label={t('contracts.link.password', 'Password of the link')}
          hint={t('contracts.link.passwordHint', 'Whoever sent the link told you.')}
          value={password}
          onChange={setPassword}
          required={first.state === 'closed'}
        />
      )}
    </PostalCodeForm>
  )
}
