/*
 * Shows which consents are in force and lets the person give or withdraw them. One query fills the
 * card, and one mutation writes changes and then invalidates that query, so the rows follow the
 * server and not a local guess. Giving cloud sync and switching the news both run through the
 * mutation. Withdrawing cloud sync takes another path, through WithdrawSyncDialog, because files
 * have to be fetched before the server's copy goes.
 */
import { Cloud, FileText, History, Megaphone } from 'lucide-react'
import { useState } from 'react'
import { queryClient, useMutation, useQuery } from '@/core/query'
import { readCloudSyncConsent } from '@/data/auth'
import { mapAuthErrorMessage } from '@/data/auth/authMessages'
import {
  type ConsentType,
  describeConsent,
  PRIVACY_POLICY_VERSION,
  readConsents,
  recordConsent,
  recordMarketingConsent,
  withdrawConsent,
} from '@/data/auth/consents'
import { useTranslation } from '@/i18n'
import { Button, ButtonLink, ToggleSwitch } from '@/shared/components'
import { useHasPage } from '@/shared/contexts/registries'
import { eventBus } from '@/shared/services/eventBus'
import { showToast } from '@/shared/services/showToast'
import { formatDate } from '@/shared/utils/dates'
import { AccountCard, AccountRow } from '../components/AccountCard'
import { useConsentTexts } from '../hooks/useConsentTexts'
import { WithdrawSyncDialog } from './WithdrawSyncDialog'

/**
 * The query, the mutation and the closing dialog all use this one key; a differing copy would
 * leave the card showing the old state.
 */
const key = ['auth-consents']

/** What the person agreed to, and the way back. */
export function ConsentsCard({ uid }: { uid: string }) {
  const { t, locale } = useTranslation()
  const texts = useConsentTexts()
  const hasTerms = useHasPage('/terms-of-service')
  // Opens the withdrawal dialog; pressing "Withdraw" changes nothing by itself.
  const [isAsking, setIsAsking] = useState(false)
  const { data: consents } = useQuery({
    queryKey: key,
    async queryFn() {
      // Has to finish before the next line reads, or a consent recorded here would be absent from
      // the first result.
      await readCloudSyncConsent(uid) // At the first sign-in it records what was agreed to at the sign-up.
      return readConsents(uid)
    },
  })
  // Also false while nothing is loaded. The rows therefore test consents first, so that "not known
  // yet" does not appear as "not agreed" with a button to agree.
  const isGranted = (type: ConsentType) => consents?.[type]?.isGranted === true

  const change = useMutation({
    // Withdrawing needs just the type. Agreeing also stores the words and the language: news goes
    // to recordMarketingConsent with the policy version, while any other type is first described
    // and then recorded. Switching the news on, for example, arrives as marketing with isOn true
    // and takes the second branch.
    async mutationFn({ type, isOn }: { type: ConsentType; isOn: boolean }) {
      const consentText = texts[type].words
      if (!isOn) await withdrawConsent(type)
      else if (type === 'marketing')
        await recordMarketingConsent({ locale, consentText, privacyPolicyVersion: PRIVACY_POLICY_VERSION })
      else await recordConsent(await describeConsent(type, consentText, locale))
      // The news ends here. Cloud sync goes on: the consent is read again by force, and after that
      // a sync is requested, so that whoever answers the event does not start before the fresh
      // read is done.
      if (type !== 'cloud_sync') return
      await readCloudSyncConsent(uid, { force: true })
      eventBus.publish('sync:requested')
    },
    // Nothing was switched ahead of the answer, so a failure needs no rollback: the toggle still
    // shows what the query last returned.
    onError: (error) => void showToast({ type: 'error', message: mapAuthErrorMessage(error, t) }),
    invalidateQueries: [key],
  })

  return (
    <AccountCard id="consents" title={t('account.consents.title', 'Consents')}>
      <AccountRow
        icon={Cloud}
        title={t('account.consents.cloudSync', 'Cloud sync')}
        text={
          consents &&
          (isGranted('cloud_sync')
            ? t(
                'account.consents.cloudSyncOn',
                'Withdrawing erases the copy on the server, not the data on this device.',
              )
            : t('account.consents.cloudSyncOff', 'Your data stays on this device alone.'))
        }
      >
        {consents &&
          (isGranted('cloud_sync') ? (
            <Button variant="quiet" onClick={() => setIsAsking(true)}>
              {t('account.consents.withdraw', 'Withdraw')}
            </Button>
          ) : (
            <Button
              variant="quiet"
              busy={change.isLoading}
              onClick={() => change.mutate({ type: 'cloud_sync', isOn: true })}
            >
              {t('account.consents.agree', 'Agree')}
            </Button>
          ))}
      </AccountRow>
      <AccountRow icon={History} title={t('account.activity.title', 'Activity log')}>
        <ButtonLink variant="quiet" to="/settings?section=account&view=activity">
          {t('account.activity.view', 'View activity log')}
        </ButtonLink>
      </AccountRow>
      {consents?.terms && (
        <AccountRow
          icon={FileText}
          title={t('account.consents.terms', 'Terms and privacy')}
          text={t('account.consents.accepted', 'Accepted on {date}', {
            date: formatDate(consents.terms.grantedAt),
          })}
        >
          {hasTerms && (
            <ButtonLink variant="quiet" to="/terms-of-service">
              {t('account.consents.read', 'Read')}
            </ButtonLink>
          )}
        </AccountRow>
      )}
      <AccountRow icon={Megaphone} title={t('account.consents.news', 'News by email')}>
        <ToggleSwitch
          aria-label={t('account.consents.news', 'News by email')}
          checked={isGranted('marketing')}
          disabled={!consents || change.isLoading}
          onChange={() => change.mutate({ type: 'marketing', isOn: !isGranted('marketing') })}
        />
      </AccountRow>
      {isAsking && (
        <WithdrawSyncDialog
          uid={uid}
          onClose={() => {
            // The dialog closes the same way after a withdrawal and after a cancel, so the
            // consents are read again in both cases. After a cancel that costs one needless
            // request and changes nothing.
            setIsAsking(false)
            void queryClient.invalidateQueries(key)
          }}
        />
      )}
    </AccountCard>
  )
}
