import { isDecided } from '@common/sales/quotes'
import { actingUid } from '@/data/auth'
import { buildOrderContract, partyOfIssuer } from '@/data/contracts'
import { unitName } from '@/data/invoices'
import { inPaperLanguage } from '@/data/pdf/paperTexts'
import { canTransitionQuoteStatus, nextIdOf, selectionsOf, withQuoteEvent } from '@/data/quotes'
import { resolveQuoteTaxTreatment } from '@/data/quotes/legal'
import { type Contract, contracts } from '@/data/records/contracts'
import { customerQuotes, type Quote } from '@/data/records/customerQuotes'
import { orderConfirmations } from '@/data/records/orderConfirmations'
import { nowIso } from '@/shared/utils/plain'
import { getIssuer } from '../companies'
import { addRecord, getRecord, inOneStep, loadRecords, updateRecord } from '../records'
import { createProjectFromQuote } from './createProjectFromQuote'
import { withDaysOfJob } from './daysOfOrder'
import { orderedAs } from './orderedAs'

/**
 * Makes a contract of what a customer accepted, in its project, which is made with it where there is none. Asked again, it
 * is the same one. Undefined while the quote is not accepted, or a choice is missing.
 */
export async function createContractFromQuote(
  quoteId: string,
  projectName: string,
): Promise<Contract | undefined> {
  const quote = getRecord(customerQuotes, quoteId)
  if (!quote) return undefined
  const present = quote.convertedContractId ? getRecord(contracts, quote.convertedContractId) : undefined
  if (present) return present
  const selections = selectionsOf(quote)
  if (
    !canTransitionQuoteStatus(quote.status, 'converted_to_contract') ||
    !isDecided(quote.lineItems ?? [], selections)
  )
    return undefined
  await loadRecords(orderConfirmations)
  const order = withDaysOfJob(orderedAs(quoteId) ?? quote)
  const language = quote.language ?? 'de'
  const issuer = getIssuer(quote)
  const formData = await inPaperLanguage(language, (t) =>
    buildOrderContract({
      quote: order,
      selections,
      projectName,
      seller: partyOfIssuer(issuer),
      unitOf: (unit, quantity) => unitName(unit, t, quantity),
      taxNote: resolveQuoteTaxTreatment(order, issuer.countryCode).exemptionNote,
    }),
  )
  const id = nextIdOf(quote, 'contract_created')
  let contract: Contract | undefined
  inOneStep(
    () => {
      const project = createProjectFromQuote(quoteId, projectName)
      if (!project) return
      const subject = { ...formData.subject, projectName: project.name }
      contract = addRecord(contracts, {
        id,
        projectId: project.id,
        status: 'draft',
        formData: { ...formData, subject },
        tariffId: '__none__',
        language,
        contractorUid: null,
        creatorUid: actingUid(),
        createdAt: nowIso(),
      })
      const event = { id, at: nowIso(), action: 'contract_created', byUid: actingUid() }
      updateRecord(
        customerQuotes,
        quoteId,
        (current): Quote =>
          withQuoteEvent({ ...current, status: 'converted_to_contract', convertedContractId: id }, event),
      )
    },
    { isAutomatic: true },
  )
  return contract
}
