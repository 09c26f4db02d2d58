/*
 * Lists the keys with which scripts may report, lets a person make one or take one back, and turns
 * into the steps for saving once a script is made. Keys, requests and their outcome come from
 * `useWebhookTokens`; the dialog keeps no state of its own. Whoever is signed out gets a request
 * to sign in and a button to leave, but none for making a script.
 */
import { useTranslation } from '@/i18n'
import { Button, DeleteButton, Dialog, Notice } from '@/shared/components'
import { formatDate } from '@/shared/utils/dates'
import { NewScriptSteps } from './NewScriptSteps'
import { useWebhookTokens } from './useWebhookTokens'
import './NotifierDialog.css'

/** Sets up the script by which Offshoot tells how far it is. */
export function NotifierDialog({ onClose }: { onClose: () => void }) {
  const { t } = useTranslation()
  // `made` decides what is shown. While it is null, the valid keys are listed, and whoever is
  // signed in can make a script. Afterwards the steps take the place of the list, "Done" that of
  // the button, and `keepOpenOutside` is set, since closing by accident would lose a key that
  // isn't shown again. A key without a label is listed by its prefix.
  const { isSignedIn, valid, hasFailed, made, isMaking, make, revoke, retest } = useWebhookTokens()
  return (
    <Dialog
      isOpen
      onClose={onClose}
      keepOpenOutside={made !== null}
      title={t('offshoot.notifier.title', 'See Offshoot’s copies here')}
      description={t(
        'offshoot.notifier.text',
        'A small script on the computer with Offshoot reports each card. You then see it on all your devices. It needs Python 3.',
      )}
      actions={
        made || !isSignedIn ? (
          <Button variant={made ? 'default' : 'primary'} onClick={onClose}>
            {t('common.done', 'Done')}
          </Button>
        ) : (
          <Button variant="primary" busy={isMaking} onClick={() => make('')}>
            {t('offshoot.notifier.make', 'Make a script')}
          </Button>
        )
      }
    >
      {!isSignedIn && (
        <Notice>{t('offshoot.notifier.signIn', 'Sign in first: the script reports to your account.')}</Notice>
      )}
      {hasFailed && (
        <Notice tone="error">
          {t('offshoot.notifier.failed', 'The server didn’t answer as it should. Try again in a moment.')}
        </Notice>
      )}
      {made ? (
        <NewScriptSteps made={made} onTest={() => void retest()} />
      ) : (
        valid.length > 0 && (
          <ul className="offshoot-keys">
            {valid.map(({ id, label, token_prefix, created_at }) => (
              <li key={id}>
                <span className="grow">
                  {label ||
                    t('offshoot.notifier.script', 'Script with the key {prefix}…', { prefix: token_prefix })}
                </span>
                <span className="muted">{formatDate(created_at)}</span>
                <DeleteButton
                  label={t('offshoot.notifier.revoke', 'Take back the key {prefix}…', {
                    prefix: token_prefix,
                  })}
                  onDelete={() => revoke(id)}
                />
              </li>
            ))}
          </ul>
        )
      )}
    </Dialog>
  )
}
