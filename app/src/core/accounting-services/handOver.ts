import { toInvoiceLine } from '@common/sales/quotes'
import type { BillingProviderName, DraftType, ExternalDraft } from '@/data/accounting-services'
import { billingDraftsOf } from '@/data/accounting-services/billingDraftsOf'
import { billingProviders } from '@/data/accounting-services/services/billingProviders'
import { type BillingDraft, billingDrafts } from '@/data/records/billingDrafts'
import { projects } from '@/data/records/projects'
import { getIssuer } from '../companies'
import { readQuoteSource } from '../quotes'
import { addRecord, getRecord, inOneStep } from '../records'
import { externalMappings } from './externalMappings'

/** What a project costs its customer, ready for another program: one draft for each tax rate. */
export async function draftsOfProject(projectId: string): Promise<Omit<BillingDraft, 'id'>[]> {
  const project = getRecord(projects, projectId)
  const source = await readQuoteSource(`project:${projectId}`)
  if (!project || !source.ok) return []
  const { companyId, customerSnapshot, lineItems = [], taxTreatment, ...seed } = source.seed
  return billingDraftsOf({
    projectId,
    projectName: project.name,
    companyId,
    customerSnapshot,
    taxTreatment: taxTreatment ?? getIssuer(companyId ? { companyId } : undefined).taxTreatment,
    lineItems: lineItems.filter(({ kind }) => kind === 'regular').map(toInvoiceLine),
    start: seed.leistungsdatumStart,
    end: seed.leistungsdatumEnd,
  })
}

interface HandOver {
  draft: Omit<BillingDraft, 'id'>
  provider: BillingProviderName
  draftType: DraftType
  apiKey: string
}

/** Makes a draft in another program, and notes here which one it is. Never asks twice: it could be there twice. */
export async function handOver({ draft, provider, draftType, apiKey }: HandOver): Promise<ExternalDraft> {
  const adapter = billingProviders[provider]
  const credentials = { apiKey }
  const customer = { ...draft.customer }
  if (provider === 'sevdesk') {
    const { name = '', email } = customer
    const known = await adapter.findContact({ email, name }, credentials)
    customer.id = (known ?? (await adapter.createContact({ ...customer, name }, credentials))).id
  }
  const whole: BillingDraft = { ...draft, id: '', customer }
  const made = await (draftType === 'quotation'
    ? adapter.createDraftQuotation(whole, credentials)
    : adapter.createDraftInvoice(whole, credentials))
  const { externalId, externalNumber, deeplink } = made
  inOneStep(() => {
    addRecord(billingDrafts, { ...draft, customer, createdAt: made.createdAt, updatedAt: made.updatedAt })
    externalMappings.create({
      provider,
      entityType: draftType,
      internalId: draft.projectId ?? '',
      externalId,
      externalNumber,
      deeplink,
    })
  })
  return made
}
