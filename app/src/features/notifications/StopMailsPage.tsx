/*
 * Asks for a press and then has the server end one kind of mail, named by the token in the
 * address. The page moves from question to confirmation through the mutation's result alone. After
 * a failure the question and its button stay, with an alert below, so the person can press again.
 */
import { useParams, useSearchParams } from 'react-router'
import { useMutation } from '@/core/query'
import { fetchFunction } from '@/data/auth'
import { type Translate, useTranslation } from '@/i18n'
import { Button, EmptyState } from '@/shared/components'
import { PublicDocument } from '@/shared/components/public-document'

/**
 * Picks the question by the kind in the address: ?kind=days asks about moved shooting days. A
 * missing or unknown kind falls through to the general question, so an unfamiliar link still gives
 * a usable page.
 */
const questionOf = (t: Translate, kind: string | null): string => {
  if (kind === 'comments')
    return t('notifications.stopMails.comments', 'No more mails about comments and messages?')
  if (kind === 'invites') return t('notifications.stopMails.invites', 'No more mails about invitations?')
  if (kind === 'quotes') return t('notifications.stopMails.quotes', 'No more mails about answers to quotes?')
  if (kind === 'days') return t('notifications.stopMails.days', 'No more mails about moved shooting days?')
  return t('notifications.stopMails.title', 'No more mails?')
}

/**
 * Ends mails of one kind, for people without an account too. Programs that look through mails open links by themselves, so
 * it takes a press.
 */
export default function StopMailsPage() {
  const { t } = useTranslation()
  // The parameter may be undefined by its type; the default keeps the token a string.
  const { token = '' } = useParams()
  // Serves only the wording. The request carries the token alone, so changing the kind in the
  // address changes the question and not what is asked of the server.
  const [parameters] = useSearchParams()
  // Nothing is sent while the page loads; mutate runs only from the button, which shows as busy
  // meanwhile.
  const { mutate, isLoading, isError, data } = useMutation({
    async mutationFn() {
      // A refusal arrives as an answer with a status, so it has to be thrown for isError to become
      // true.
      const answer = await fetchFunction('stop-news-mails', { body: { token } })
      // A link that lost its end on the way is refused, too: no mails have ended then.
      if (!answer.ok) throw new Error(`The mails could not be ended (${answer.status})`)
      // The page tests this value to show the confirmation; returning nothing would leave the
      // question standing after a success.
      return true
    },
  })
  return (
    <PublicDocument title={t('notifications.stopMails.title', 'No more mails?')}>
      {data ? (
        <EmptyState
          title={t('notifications.stopMails.done', 'These mails have ended')}
          description={t(
            'notifications.stopMails.doneText',
            'With an account you can have them again: Settings → Notifications.',
          )}
        />
      ) : (
        <>
          <EmptyState
            title={questionOf(t, parameters.get('kind'))}
            description={t(
              'notifications.stopMails.text',
              'One press ends mails of this kind to your address. Nothing else changes.',
            )}
          />
          <div className="grid justify-items-center gap-3">
            <Button variant="primary" busy={isLoading} onClick={() => mutate()}>
              {t('notifications.stopMails.press', 'End these mails')}
            </Button>
            {isError && (
              <p role="alert" className="text-error">
                {t('notifications.stopMails.failed', 'This did not work. Open the link from the mail again.')}
              </p>
            )}
          </div>
        </>
      )}
    </PublicDocument>
  )
}
