import { useEffect, useEffectEvent, useState } from 'react'
import { useNavigate } from 'react-router'
import { useCurrentUid } from '@/data/auth'
import { expectsMail } from '@/data/auth/askedMails'
import {
  acceptMailLink,
  declineMailLink,
  type OpenedLink,
  openMailLink,
  takeMailLink,
  takePendingInviteRedirect,
} from '@/data/auth/mailLink'
import { useTranslation } from '@/i18n'
import { Button, ButtonLink, Notice } from '@/shared/components'
import { Spinner } from '@/shared/components/Spinner'
import { AccountPage } from './components/AccountPage'
import { useAccountAction } from './hooks/useAccountAction'
import { ownPath } from './logic/ownPath'

// Taken once: the page may be drawn several times, and the link works only once.
let taken: ReturnType<typeof takeMailLink> | undefined

/**
 * Where links in mails lead. Anybody can send somebody a link to an account of their own, and the data of this device
 * would follow into it. So it signs in unasked only where this device is waiting for such a mail.
 */
export default function AuthCallbackRoute() {
  const { t } = useTranslation()
  const navigate = useNavigate()
  const [link] = useState(() => (taken ??= takeMailLink()))
  const [opened, setOpened] = useState<OpenedLink | null>(null)
  const [isWaiting, setIsWaiting] = useState(true)
  const { isBusy, error, run } = useAccountAction()
  const isSignedOut = useCurrentUid() === null

  const accept = async (found: OpenedLink) => {
    await acceptMailLink(found)
    const from = ownPath(found.from)
    const next = (await takePendingInviteRedirect()) ?? from
    const target = found.needsPassword
      ? `/new-password?from=${encodeURIComponent(next)}${link?.type === 'signup' ? '&signedUp=elsewhere' : ''}`
      : next
    taken = undefined
    void navigate(target, { replace: true })
  }
  const open = () =>
    run(async () => {
      if (!link) return
      const found = await openMailLink(link)
      setOpened(found)
      if (found.isExpected) await accept(found)
    })
  const begin = useEffectEvent(async () => {
    // A new address signs nobody in.
    if (link?.type === 'email_change' || (link && (await expectsMail()))) await open()
    setIsWaiting(false)
  })
  useEffect(() => void begin(), [])

  const tryAgain = () => (opened ? run(() => accept(opened)) : open())
  const home = (
    <Button
      onClick={() => {
        taken = undefined
        void navigate('/', { replace: true })
      }}
    >
      {t('account.link.home', 'Go to Home')}
    </Button>
  )
  if (!link || error) {
    return (
      <AccountPage title={t('account.link.failed', 'Authentication Failed')} showsDeviceData>
        <Notice tone="error">
          {error ?? t('account.errors.linkUsed', 'This link was used or has expired. Ask for a new mail.')}
        </Notice>
        {link?.type === 'email_change' && isSignedOut ? (
          // The link is still known here, and goes on by itself after that.
          <ButtonLink to={`/signin?from=${encodeURIComponent('/auth/callback')}`} variant="primary">
            {t('account.signIn.title', 'Sign in')}
          </ButtonLink>
        ) : (
          link && (
            <Button busy={isBusy} onClick={() => void tryAgain()}>
              {t('account.link.retry', 'Try again')}
            </Button>
          )
        )}
        {home}
      </AccountPage>
    )
  }
  if (isWaiting || (isBusy && !opened) || opened?.isExpected) {
    return (
      <AccountPage title={t('account.link.busy', 'Completing authentication...')}>
        <Spinner size="lg" />
      </AccountPage>
    )
  }
  if (!opened) {
    return (
      <AccountPage
        title={t('account.link.title', 'Open the link from your mail')}
        text={t(
          'account.link.text',
          'It works once. You see whose account it is before anything changes here.',
        )}
        showsDeviceData
      >
        <Button variant="primary" busy={isBusy} onClick={() => void open()}>
          {t('account.link.use', 'Use the link')}
        </Button>
        {home}
      </AccountPage>
    )
  }
  return (
    <AccountPage
      title={t('account.link.askTitle', 'Is this your account?')}
      text={t(
        'account.link.ask',
        'The link belongs to {email}. Sign in only if that is you: what you plan on this device then goes to that account.',
        { email: opened.email },
      )}
      showsDeviceData
    >
      <Button variant="primary" busy={isBusy} onClick={() => void run(() => accept(opened))}>
        {t('account.link.accept', 'Sign in as {email}', { email: opened.email })}
      </Button>
      <Button
        onClick={() => {
          taken = undefined
          declineMailLink(opened).catch(() => {}) // The session ends by itself.
          void navigate('/', { replace: true })
        }}
      >
        {t('account.link.decline', 'This is not me')}
      </Button>
    </AccountPage>
  )
}
