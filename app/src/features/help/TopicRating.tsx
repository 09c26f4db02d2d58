/*
 * Shows two thumbs, sends the chosen one as 1 or -1, and answers with thanks or a link to support.
 * The choice shows at once and is taken back if sending fails. People who aren't signed in see
 * nothing.
 */
import { ThumbsDown, ThumbsUp } from 'lucide-react'
import { useState } from 'react'
import { Link } from 'react-router'
import { useAuthState } from '@/data/auth'
import { helpFeedbackService } from '@/data/help/services/helpFeedbackService'
import type { Translate } from '@/i18n'
import { Button } from '@/shared/components'
import { useOfflineReason } from '@/shared/hooks/ui/useOfflineReason'
import { reportWarn } from '@/shared/services/logger'
import { showToast } from '@/shared/services/showToast'
import './TopicRating.css'

/** Asks people who are signed in whether a topic answered. */
export function TopicRating({ topicId, t }: { topicId: string; t: Translate }) {
  const { status, user } = useAuthState()
  const offline = useOfflineReason()
  // 1 for yes, -1 for no, null for no rating in this view. It starts at null each time the
  // component is mounted, as no earlier rating is read.
  const [given, setGiven] = useState<1 | -1 | null>(null)
  // Stands below the hooks, which must run in each render whether or not someone is signed in.
  if (status !== 'signedIn' || !user) return null
  async function rate(rating: 1 | -1) {
    // Set before the request, so the pressed button and the reply show without waiting for the
    // network.
    setGiven(rating)
    try {
      // TypeScript doesn't carry the check for a user above into a function declaration, hence the
      // optional access here.
      await helpFeedbackService.submitHelpFeedback({ userId: user?.uid ?? '', topicId, rating })
    } catch (error) {
      // Goes back to no choice, so neither thumb stays pressed and the thanks disappear along with
      // it.
      setGiven(null)
      reportWarn({ message: 'A rating was not sent', error, source: 'TopicRating' })
      showToast({ type: 'error', message: t('help.rating.failed', 'This was not sent. Try again.') })
    }
  }
  // A plain function that returns the element, so it shares the state and the offline reason
  // without passing them on as props.
  const button = (rating: 1 | -1, icon: typeof ThumbsUp, word: string) => (
    <Button
      icon={icon}
      aria-pressed={given === rating}
      disabledReason={offline}
      onClick={() => void rate(rating)}
    >
      {word}
    </Button>
  )
  return (
    <div className="help-rating">
      <b>{t('help.rating.title', 'Did this answer it?')}</b>
      {button(1, ThumbsUp, t('help.rating.yes', 'Yes'))}
      {button(-1, ThumbsDown, t('help.rating.no', 'No'))}
      <span role="status">
        {given === 1 && t('help.rating.thanks', 'Thank you')}
        {given === -1 && (
          <Link to="/help/support">{t('help.rating.missing', 'Tell us what is missing')}</Link>
        )}
      </span>
    </div>
  )
}
