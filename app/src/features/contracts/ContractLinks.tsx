import { Copy, Link, Unlink } from 'lucide-react'
import { askCollab } from '@/core/collab/askCollab'
import { useMutation } from '@/core/query'
import { endSigningLinks, type SigningLink } from '@/data/contracts/services/signingLinks'
import type { Contract } from '@/data/records/contracts'
import { type Translate, useTranslation } from '@/i18n'
import { IconButton, Status, type StatusLevel } from '@/shared/components'
import { sharingError } from '@/shared/components/collab/sharingError'
import { copyLink } from '@/shared/components/copyLink'
import { showToast } from '@/shared/services/showToast'
import { formatDateTime } from '@/shared/utils/dates'
import { keepLinkToken, readLinkToken, signingAddress } from './signingAddress'
import { signingLinksKey } from './useSigningLinks'

export type LinkState = 'open' | 'locked' | 'expired' | 'withdrawn' | 'changed' | 'signed'

export function stateOfLink(
  { signature, ended, expiresAt, lockedUntil }: SigningLink,
  { status, signatureContractor }: Pick<Contract, 'status' | 'signatureContractor'>,
): LinkState {
  if (ended) return ended
  // The server hears of a change as soon as it can be reached.
  if (status === 'draft') return 'changed'
  if (status === 'rejected') return 'withdrawn'
  // Whoever gets it may have signed another way meanwhile.
  if (signature || signatureContractor) return 'signed'
  if (Date.parse(expiresAt) <= Date.now()) return 'expired'
  return lockedUntil && Date.parse(lockedUntil) > Date.now() ? 'locked' : 'open'
}

const levels: Record<LinkState, StatusLevel> = {
  open: 'half',
  locked: 'triangle',
  expired: 'triangle',
  withdrawn: 'struck',
  changed: 'struck',
  signed: 'full',
}

const stateLabels = (t: Translate): Record<LinkState, string> => ({
  open: t('contracts.links.open', 'Waits for the signature'),
  locked: t('contracts.links.locked', 'Locked after wrong answers'),
  expired: t('contracts.links.expired', 'Expired'),
  withdrawn: t('contracts.links.withdrawn', 'Withdrawn'),
  changed: t('contracts.links.changed', 'Ended by a change'),
  signed: t('contracts.links.signed', 'Signed'),
})

/** To whom a contract was sent, and what became of it. */
export function ContractLinks({ contract, links }: { contract: Contract; links: readonly SigningLink[] }) {
  const { t } = useTranslation()
  const { mutate: withdraw, isLoading } = useMutation({
    async mutationFn(id: string) {
      await askCollab((client) => endSigningLinks(client, { id }, 'withdrawn'))
      keepLinkToken(id, null)
    },
    onError: (error) => showToast({ type: 'error', message: sharingError(t, error) }),
    invalidateQueries: [signingLinksKey(contract.projectId)],
  })
  // Links that have ended say nothing any more, except for the latest one.
  const shown = links.filter((link, index) => index === 0 || !link.ended)
  if (!shown.length) return null
  return (
    <ul className="contract-links ui-card" aria-label={t('contracts.links.title', 'Links to sign')}>
      {shown.map((link) => {
        const state = stateOfLink(link, contract)
        const isUsable = state === 'open' || state === 'locked'
        const token = isUsable && readLinkToken(link.id)
        return (
          <li key={link.id}>
            <Link aria-hidden="true" />
            <span className="grow">
              <b className="clip">{link.email}</b>
              <small className="muted">
                {link.signature
                  ? formatDateTime(link.signature.signedAt)
                  : t('contracts.send.lastDay', 'until {date}', {
                      date: formatDateTime(link.expiresAt),
                    })}
              </small>
            </span>
            <Status level={levels[state]} compact={false} isQuiet={state === 'open'}>
              {stateLabels(t)[state]}
            </Status>
            {token && (
              <IconButton
                icon={Copy}
                label={t('contracts.send.copy', 'Copy link')}
                onClick={() => void copyLink(signingAddress(token, contract.language))}
              />
            )}
            {isUsable && (
              <IconButton
                data-edits
                icon={Unlink}
                label={t('contracts.links.withdraw', 'Withdraw link')}
                disabled={isLoading}
                onClick={() => withdraw(link.id)}
              />
            )}
          </li>
        )
      })}
    </ul>
  )
}
