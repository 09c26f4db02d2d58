/*
 * Gathers email, password, second factors and recovery codes in one card. Each button merely sets
 * which dialog is open; the dialogs then do the work or hand back a callback for it. Two queries
 * supply the factors and the number of codes left, and readAgain refreshes both after a change.
 * Newly made codes are kept in a state of their own and shown in a last dialog, whichever way they
 * came about.
 */
import { Fingerprint, LifeBuoy, Lock, Mail, Plus, Smartphone } from 'lucide-react'
import { useState } from 'react'
import { queryClient, useQuery } from '@/core/query'
import { countRecoveryCodes, createRecoveryCodes } from '@/data/auth/recoveryCodes'
import { isAuthenticator, isPasskey, readFactors, removeFactor } from '@/data/auth/secondFactor'
import { useTranslation } from '@/i18n'
import { Button } from '@/shared/components'
import { useAuthContext } from '@/shared/contexts/appContexts'
import { featureFlags } from '@/shared/services/config'
import { formatDate } from '@/shared/utils/dates'
import { AccountCard, AccountRow } from '../components/AccountCard'
import { ChangeEmailDialog } from '../components/ChangeEmailDialog'
import { ChangePasswordDialog } from '../components/ChangePasswordDialog'
import { ProofDialog } from '../components/ProofDialog'
import { RecoveryCodesDialog } from '../components/RecoveryCodesDialog'
import { SetUpFactorDialog } from '../components/SetUpFactorDialog'

/**
 * One value for all the dialogs, so two of them can't be open at once. Removing needs to know
 * which factor is meant, so that variant alone carries an id, and TypeScript allows reading it
 * just after the check for 'remove'.
 */
type Open =
  | { dialog: 'email' | 'password' | 'totp' | 'webauthn' | 'newCodes' }
  | { dialog: 'remove'; factorId: string }
  | null

const factorsKey = ['auth-factors']
const codesKey = ['auth-recovery-codes']
/**
 * The row is marked as low below this number: 2 codes left mark it, 3 do not.
 */
const fewCodes = 3

/** All ways into the account. */
export function SigningInCard() {
  const { t } = useTranslation()
  const { user } = useAuthContext().auth
  const [open, setOpen] = useState<Open>(null)
  // Kept apart from open, because the dialog that led to the codes sets open to null when it
  // closes. Held in open, the codes would vanish with it before anyone had written them down.
  // Closing their own dialog drops them from the state.
  const [codes, setCodes] = useState<readonly string[] | null>(null)
  // An empty list also stands for "not loaded yet", so the card starts out with the wording for a
  // password alone.
  const { data: factors = [] } = useQuery({ queryKey: factorsKey, queryFn: readFactors })
  // Waits until there is a factor. Without one the count stays 0, which nobody sees, as the row
  // for the codes has the same condition.
  const { data: codesLeft = 0 } = useQuery({
    queryKey: codesKey,
    queryFn: countRecoveryCodes,
    enabled: factors.length > 0,
  })
  const close = () => setOpen(null)
  // Refreshes both entries together: whether the codes are counted and shown at all hangs on the
  // factors.
  const readAgain = () => {
    queryClient.invalidateQueries(factorsKey)
    queryClient.invalidateQueries(codesKey)
  }
  // Used for the codes that come with setting up a factor and for those asked for as new ones. The
  // count on the card is out of date in either case, so it is read again.
  const showCodes = (created: readonly string[]) => {
    setCodes(created)
    readAgain()
  }
  // With an authenticator app in place, the row to set one up goes away. Passkeys have no such
  // limit here: their button stays whenever the feature is on.
  const hasAuthenticator = factors.some(isAuthenticator)

  return (
    <AccountCard
      id="signing-in"
      title={t('account.signingIn.title', 'Signing in')}
      text={
        factors.length
          ? t('account.signingIn.withFactor', 'With your password, then a passkey or a code.')
          : t('account.signingIn.text', 'With your password. A second factor keeps others out who know it.')
      }
      action={
        featureFlags.mfa && (
          <Button icon={Plus} data-tour="add-passkey" onClick={() => setOpen({ dialog: 'webauthn' })}>
            {t('account.signingIn.addPasskey', 'Add passkey')}
          </Button>
        )
      }
    >
      <AccountRow icon={Mail} title={t('account.email', 'Email')} text={user?.email}>
        <Button variant="quiet" onClick={() => setOpen({ dialog: 'email' })}>
          {t('account.change', 'Change')}
        </Button>
      </AccountRow>
      <AccountRow icon={Lock} title={t('account.password.label', 'Password')}>
        <Button variant="quiet" onClick={() => setOpen({ dialog: 'password' })}>
          {t('account.change', 'Change')}
        </Button>
      </AccountRow>
      {factors.map((factor) => (
        <AccountRow
          key={factor.id}
          icon={isPasskey(factor) ? Fingerprint : Smartphone}
          title={
            isPasskey(factor)
              ? t('account.signingIn.passkey', 'Passkey')
              : t('account.signingIn.authenticator', 'Authenticator app')
          }
          text={[
            isPasskey(factor) && factor.friendly_name,
            t('account.signingIn.since', 'Since {date}', { date: formatDate(factor.created_at) }),
          ]
            .filter(Boolean)
            .join(', ')}
        >
          <Button variant="quiet" onClick={() => setOpen({ dialog: 'remove', factorId: factor.id })}>
            {t('account.remove', 'Remove')}
          </Button>
        </AccountRow>
      ))}
      {featureFlags.mfa && !hasAuthenticator && (
        <AccountRow
          icon={Smartphone}
          title={t('account.signingIn.authenticator', 'Authenticator app')}
          text={t('account.signingIn.authenticatorText', 'Shows a new code every 30 seconds')}
        >
          <Button
            variant="quiet"
            data-tour="set-up-authenticator"
            onClick={() => setOpen({ dialog: 'totp' })}
          >
            {t('account.setUp', 'Set up')}
          </Button>
        </AccountRow>
      )}
      {factors.length > 0 && (
        <AccountRow
          icon={LifeBuoy}
          isLow={codesLeft < fewCodes}
          title={t('account.codes.title', 'Recovery codes')}
          text={t('account.codes.left', '{count} of 10 left', { count: codesLeft })}
        >
          <Button variant="quiet" onClick={() => setOpen({ dialog: 'newCodes' })}>
            {t('account.codes.renew', 'New codes')}
          </Button>
        </AccountRow>
      )}

      {open?.dialog === 'email' && <ChangeEmailDialog onClose={close} />}
      {open?.dialog === 'password' && <ChangePasswordDialog onClose={close} />}
      {(open?.dialog === 'totp' || open?.dialog === 'webauthn') && (
        <SetUpFactorDialog
          kind={open.dialog}
          isFirst={factors.length === 0}
          onClose={() => {
            // Runs on every close of the set-up dialog, so a factor added just before shows up at
            // once. After a cancel the extra read finds nothing new.
            close()
            readAgain()
          }}
          onCodes={showCodes}
        />
      )}
      {open?.dialog === 'remove' && (
        <ProofDialog
          title={t('account.signingIn.removeTitle', 'Remove this second factor?')}
          description={
            factors.length === 1
              ? t('account.signingIn.removeLast', 'After that your password alone opens the account.')
              : undefined
          }
          action={t('account.remove', 'Remove')}
          isDestructive
          onClose={close}
          onProven={async () => {
            // Runs after ProofDialog calls back, and the list is read again once the removal is
            // through. If the removal fails, the rejection goes back to ProofDialog and the list
            // stays as it was.
            await removeFactor(open.factorId)
            readAgain()
          }}
        />
      )}
      {open?.dialog === 'newCodes' && user && (
        <ProofDialog
          title={t('account.codes.renewTitle', 'New recovery codes')}
          description={t('account.codes.renewText', 'The older ones no longer work after that.')}
          action={t('account.codes.renew', 'New codes')}
          onClose={close}
          onProven={async () => showCodes(await createRecoveryCodes(user.uid))}
        />
      )}
      {codes && <RecoveryCodesDialog codes={codes} onClose={() => setCodes(null)} />}
    </AccountCard>
  )
}
