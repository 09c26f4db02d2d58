import { useMemo } from 'react'
import { preferencesOfCompany } from '@/data/companies'
import { type DocKind, type LayoutTemplate, resolveLayoutTemplate } from '@/data/pdf-templates'
import { type PdfTemplate, pdfTemplates } from '@/data/records/pdfTemplates'
import { type Preferences, preferences } from '@/data/records/preferences'
import { useCompanies } from '../companies'
import { type Companies, getCompanies, ownerOf } from '../companies/companyList'
import { getRecords, getSingle, useRecords, useSingle } from '../records'

interface Paper {
  companyId?: string | null
}

interface Known {
  templates: readonly PdfTemplate[]
  companies: Companies
  own: Preferences
}

function resolve(
  entity: Paper,
  docKind: DocKind,
  { templates, companies, own }: Known,
): LayoutTemplate | null {
  const { companyId, company } = ownerOf(entity, companies)
  // Whose company is not here yet, nobody designs for them.
  const chosen = company ? preferencesOfCompany(company) : companyId === null ? own : {}
  return resolveLayoutTemplate({
    entity,
    docKind,
    pdfTemplates: templates.filter((template) => ownerOf(template, companies).companyId === companyId),
    enabled: chosen.useCustomPdfLayouts === true,
  })
}

/** The layout in which a paper is made; null for the standard look. An issued invoice keeps the one that it had. */
export const getLayoutTemplate = (entity: Paper, docKind: DocKind): LayoutTemplate | null =>
  resolve(entity, docKind, {
    templates: getRecords(pdfTemplates),
    companies: getCompanies(),
    own: getSingle(preferences),
  })

/** Unused so far: finds layouts for screens. The function is another one whenever the answer may be another one. */
export function useLayoutTemplateResolver(): typeof getLayoutTemplate {
  const templates = useRecords(pdfTemplates)
  const own = useSingle(preferences)
  const companies = useCompanies()
  return useMemo(
    () => (entity, docKind) => resolve(entity, docKind, { templates, companies, own }),
    [templates, companies, own],
  )
}
