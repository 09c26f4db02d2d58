/*
 * Brings two sources together for one project: the service keys, which decide whether something
 * can be handed over, and the stored mappings, which tell what was handed over before. Either is
 * enough for the section to appear. The button opens HandOverDialog with the same keys, and each
 * mapping becomes a row with its kind, number, service and day, plus a link if pageOfDraft accepts
 * the address.
 */
import { ExternalLink, Forward } from 'lucide-react'
import { useState } from 'react'
import { useServiceKeys } from '@/core/accounting-services'
import { useRecords } from '@/core/records'
import { billingProviders, pageOfDraft } from '@/data/accounting-services/services/billingProviders'
import { externalEntityMappings } from '@/data/records/externalEntityMappings'
import { useTranslation } from '@/i18n'
import { Button } from '@/shared/components'
import { TabPage } from '@/shared/components/projects/TabPage'
import { SettingsCard, SettingsRow } from '@/shared/components/SettingsCard'
import type { ProjectTabProps } from '@/shared/contexts/registries'
import { formatDate } from '@/shared/utils/dates'
import { HandOverDialog } from './HandOverDialog'

/** What another accounting program got of a project. Nothing for people who use none. */
export default function ProjectHandOver({ projectId }: ProjectTabProps) {
  const { t } = useTranslation()
  // While the hook has no list, it counts as no keys, so the button stays away.
  const keys = useServiceKeys() ?? []
  const handedOver = useRecords(externalEntityMappings).filter(({ internalId }) => internalId === projectId)
  const [isOpen, setIsOpen] = useState(false)
  // Earlier hand-overs keep the section alive without a key: no keys and one mapping give the list
  // without the button. The return has to stay below the hooks, as React needs the same hooks in
  // the same order on each render.
  if (!keys.length && !handedOver.length) return null
  // The lookup is by a plain string, so a type without an entry here gives an empty word in the
  // title and not "undefined".
  const kinds: Readonly<Record<string, string>> = {
    quotation: t('billing.handOver.quotation', 'Quote'),
    invoice: t('billing.handOver.invoice', 'Invoice'),
  }
  return (
    <TabPage
      title={t('billing.services.title', 'Other programs')}
      actions={
        keys.length > 0 && (
          <Button icon={Forward} onClick={() => setIsOpen(true)}>
            {t('billing.handOver.open', 'Hand over')}
          </Button>
        )
      }
    >
      {handedOver.length > 0 && (
        <SettingsCard>
          {handedOver.map(({ id, provider, entityType, externalNumber, deeplink, createdAt }) => (
            <SettingsRow
              key={id}
              title={`${kinds[entityType] ?? ''} ${externalNumber ?? ''}`}
              description={[
                Object.values(billingProviders).find(({ name }) => name === provider)?.displayName,
                formatDate(createdAt),
              ].join(', ')}
            >
              {pageOfDraft(provider, deeplink) && (
                <a className="ui-button" href={deeplink} target="_blank" rel="noreferrer">
                  <ExternalLink aria-hidden="true" />
                  {t('billing.handOver.show', 'Open')}
                </a>
              )}
            </SettingsRow>
          ))}
        </SettingsCard>
      )}
      {isOpen && <HandOverDialog projectId={projectId} keys={keys} onClose={() => setIsOpen(false)} />}
    </TabPage>
  )
}
