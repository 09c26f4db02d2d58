import { type FormEvent, useState } from 'react'
import { askCollab } from '@/core/collab/askCollab'
import { type LinkAnswer, type LinkSecrets, openSigningLink } from '@/data/contracts/services/externalSigning'
import { useTranslation } from '@/i18n'
import { Button, InlineErrorMessage, TextField } from '@/shared/components'
import { PasswordField } from '@/shared/components/PasswordField'
import type { PrintedContract } from './ContractPaper'
import { linkRefusal } from './linkRefusal'

interface LinkChallengeProps {
  token: string
  /** What the server said of the link at first. */
  first: LinkAnswer
  onOpened: (opened: { contract: PrintedContract; expiresAt: string; secrets: LinkSecrets }) => void
  onEnded: (code: string) => void
}

/** Asks for what only the contractor knows. Nothing of the contract is here yet. */
export function LinkChallenge({ token, first, onOpened, onEnded }: LinkChallengeProps) {
  const { t } = useTranslation()
  const asks = first.state === 'closed' ? first : { requiresPostalCode: true, requiresPassword: true }
  const [secrets, setSecrets] = useState<LinkSecrets>({ postalCode: '', password: '' })
  const [isBusy, setIsBusy] = useState(false)
  const sentence = (code: string, seconds: number) => {
    const { title, description } = linkRefusal(code, seconds, t)
    // Only what was asked for can be wrong.
    const isPasswordAlone = code === 'wrong' && !asks.requiresPostalCode
    const isCodeAlone = code === 'wrong' && !asks.requiresPassword
    const advice = isPasswordAlone
      ? t('contracts.link.wrongPassword', 'Check the password.')
      : isCodeAlone
        ? t('contracts.link.wrongCode', 'Check the postal code of your address.')
        : description
    return `${title}. ${advice}`
  }
  const [problem, setProblem] = useState(() =>
    first.state === 'refused' ? sentence(first.code, first.lockedSeconds) : '',
  )
  const open = async (event: FormEvent) => {
    event.preventDefault()
    setIsBusy(true)
    setProblem('')
    try {
      const answer = await askCollab((client) => openSigningLink(client, token, secrets))
      if (answer.state === 'open') return onOpened({ ...answer, secrets })
      if (answer.state === 'refused') {
        if (!['wrong', 'locked'].includes(answer.code)) return onEnded(answer.code)
        setProblem(sentence(answer.code, answer.lockedSeconds))
      }
    } catch {
      setProblem(t('contracts.link.offlineText', 'Check your connection, then try again.'))
    }
    setIsBusy(false)
  }
  return (
    <form className="sign-challenge" onSubmit={(event) => void open(event)}>
      <h1>{t('contracts.link.title', 'A contract for you')}</h1>
      <p className="secondary">
        {t('contracts.link.intro', 'Only you can open it. You need no account to read and sign.')}
      </p>
      {asks.requiresPostalCode && (
        <TextField
          label={t('contracts.link.postalCode', 'Postal code of your address')}
          value={secrets.postalCode}
          onChange={(postalCode) => setSecrets({ ...secrets, postalCode })}
          autoComplete="postal-code"
          required
        />
      )}
      {asks.requiresPassword && (
        <PasswordField
          label={t('contracts.link.password', 'Password of the link')}
          hint={t('contracts.link.passwordHint', 'Whoever sent the link told you.')}
          value={secrets.password}
          onChange={(password) => setSecrets({ ...secrets, password })}
          required={first.state === 'closed'}
        />
      )}
      <InlineErrorMessage message={problem} />
      <Button variant="primary" type="submit" busy={isBusy}>
        {t('contracts.link.open', 'Open contract')}
      </Button>
    </form>
  )
}
