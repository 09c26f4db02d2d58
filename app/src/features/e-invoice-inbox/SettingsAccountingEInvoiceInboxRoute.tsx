/*
 * Shows a signed-in user the address for mailed invoices and lets them replace it. Reading the
 * address also marks the preferences, and that mark is what lets the background check ask the
 * server for mails. A renewal goes through a confirmation, then invalidates the query, so the new
 * address comes from a fresh read. If reading fails, a notice with the reason takes the place of
 * the address.
 */
import { RefreshCw } from 'lucide-react'
import { useState } from 'react'
import { useMutation, useQuery } from '@/core/query'
import { updateSingle } from '@/core/records'
import { useCurrentUid } from '@/data/auth'
import { ServiceError } from '@/data/backendClient'
import { readInboxAddress, renewInboxAddress } from '@/data/e-invoices/services/eInvoiceInbox'
import { preferences } from '@/data/records/preferences'
import { useTranslation } from '@/i18n'
import { Button, ConfirmDialog, CopyButton, Notice, Skeleton } from '@/shared/components'
import { SettingsCard } from '@/shared/components/SettingsCard'
import { showToast } from '@/shared/services/showToast'

/** A private address: what is forwarded to it becomes a draft among the expenses. */
export default function SettingsAccountingEInvoiceInboxRoute() {
  const { t } = useTranslation()
  const uid = useCurrentUid()
  return (
    <SettingsCard
      title={t('settings.einvoiceInbox.address', 'Your address')}
      text={t(
        'settings.einvoiceInbox.text',
        'Forward your suppliers’ invoices to it, or name it to them. They wait as drafts among your expenses, with the file attached.',
      )}
    >
      {uid ? (
        <Inbox uid={uid} />
      ) : (
        <Notice>{t('settings.einvoiceInbox.signIn', 'Sign in to receive invoices by mail.')}</Notice>
      )}
    </SettingsCard>
  )
}

function Inbox({ uid }: { uid: string }) {
  const { t } = useTranslation()
  const [isAsking, setIsAsking] = useState(false)
  // Holds the uid, so one account's address is not shown to another from the cache. The renewal
  // invalidates the same key.
  const queryKey = ['einvoice-inbox', uid]
  const { data: address, error } = useQuery({
    queryKey,
    async queryFn() {
      // Read before the mark is set: if this fails, the preferences stay untouched and nothing
      // starts to poll.
      const own = await readInboxAddress()
      // Hands back the same object when the mark is already there, instead of a new one with equal
      // content.
      updateSingle(preferences, (all) => (all.hasEInvoiceInbox ? all : { ...all, hasEInvoiceInbox: true }))
      return own
    },
  })
  const { mutate, isLoading } = useMutation({
    mutationFn: renewInboxAddress,
    invalidateQueries: [queryKey],
    // The dialog closes on success alone. After a failure it stays open beside the message, so the
    // user can confirm again.
    onSuccess: () => setIsAsking(false),
    onError: () =>
      showToast({
        type: 'error',
        message: t('settings.einvoiceInbox.notRenewed', 'The address stays as it is. Try again.'),
      }),
  })
  // Comes before the check for an address, as a failed first read has none and would otherwise
  // show the skeleton for good.
  if (error) return <Notice>{reasonOf(error)}</Notice>
  if (!address) return <Skeleton height={44} />
  return (
    <div className="settings-row flex-wrap">
      <code className="grow basis-72 [overflow-wrap:anywhere]">{address}</code>
      <CopyButton text={address} />
      <Button icon={RefreshCw} onClick={() => setIsAsking(true)}>
        {t('settings.einvoiceInbox.renew', 'New address')}
      </Button>
      <ConfirmDialog
        isOpen={isAsking}
        isBinding
        title={t('settings.einvoiceInbox.renewTitle', 'Replace this address?')}
        message={t(
          'settings.einvoiceInbox.renewText',
          'Mails to the old one are refused from then on. What has arrived stays.',
        )}
        confirmText={t('settings.einvoiceInbox.renew', 'New address')}
        busy={isLoading}
        onCancel={() => setIsAsking(false)}
        onConfirm={() => mutate(undefined)}
      />
    </div>
  )

  // Goes from the known causes to the general one: a server without the inbox, then missing
  // consent to sync, and whatever else is told as a server out of reach. Being a function
  // declaration, it can be called above its place.
  function reasonOf(problem: unknown): string {
    if (problem instanceof ServiceError && problem.reason === 'notSetUp')
      return t('settings.einvoiceInbox.notSetUp', 'Not set up on this server')
    // The code is read from any kind of error, not just a ServiceError; where there is none, the
    // comparison simply fails.
    if ((problem as { code?: string }).code === 'CONSENT_REQUIRED') {
      return t(
        'settings.einvoiceInbox.noSync',
        'Switch on cloud sync: invoices wait on the server for your devices.',
      )
    }
    return t('settings.einvoiceInbox.offline', 'The server can’t be reached now. Invoices still arrive.')
  }
}
