import { storageFactory } from 'opfs-mock'
import { expect, it, vi } from 'vitest'
import { createEmptyState } from '@/data/createEmptyState'
import { buildPdfTemplateRecord } from '@/data/pdf-templates'
import { invoicePapers } from '@/data/records/invoicePapers'
import { type Invoice, invoices } from '@/data/records/invoices'
import { pdfTemplates } from '@/data/records/pdfTemplates'
import { addCompany, beginCompanies, patchProfile } from '../companies'
import { closeInvoice, collectInvoicePaper } from '../invoices'
import { freezeLayout } from '../invoices/invoicePaper'
import { addRecord, getRecord, loadRecords, updateRecord } from '../records'
import { replaceAppState } from '../state'
import { getLayoutTemplate } from '.'

const nowIso = '2026-02-19T08:00:00.000Z'
const useOwn = (useCustomPdfLayouts: boolean) => patchProfile({ preferences: { useCustomPdfLayouts } })

it('prints an invoice ever after in the layout with which it was closed', async () => {
  vi.stubGlobal('navigator', { onLine: true, storage: await storageFactory() })
  replaceAppState(createEmptyState())
  await Promise.all([loadRecords(invoices), loadRecords(invoicePapers)])
  const blocks = [{ id: 'first', kind: 'totals' }]
  const template = addRecord(
    pdfTemplates,
    buildPdfTemplateRecord({ docKind: 'invoice', isDefault: true, blocks }, nowIso),
  )
  const draft = addRecord(invoices, { status: 'draft' })
  const layoutOf = async () =>
    (await collectInvoicePaper(getRecord(invoices, draft.id) as Invoice)).layout?.blocks
  expect(await layoutOf()).toBeUndefined()
  useOwn(true)
  expect(await layoutOf()).toEqual(blocks)

  await closeInvoice(draft.id, {}, freezeLayout(draft))
  updateRecord(pdfTemplates, template.id, { blocks: [] })
  useOwn(false)
  expect(await layoutOf()).toEqual(blocks)
  expect(getRecord(invoices, draft.id)?.renderedTemplateId).toBe(template.id)
})

it('gives each company its own layouts', async () => {
  replaceAppState(createEmptyState())
  useOwn(true)
  addRecord(pdfTemplates, buildPdfTemplateRecord({ docKind: 'quote', isDefault: true }, nowIso))
  await beginCompanies()
  const { id: companyId } = addCompany({ name: 'Nord', numbering: {} })
  useOwn(true)
  expect(getLayoutTemplate({ companyId }, 'quote')).toBeNull()
  expect(getLayoutTemplate({}, 'quote')?.blocks).not.toHaveLength(0)
  expect(getLayoutTemplate({ companyId: 'unknown' }, 'quote')).toBeNull()
})
