/*
 * Turns a project snapshot into a pdfmake document: buildDocDefinition sets page, styles and
 * footer, and content makes the body. Both read from one print context. The body first works out
 * figures over the whole list, such as providers and the width of quantities, so that the tables
 * agree with each other. It then builds the tables, puts the legend on the last one and hands them
 * to the page flow with an estimate of the space used above them.
 */
import type { Content, TDocumentDefinitions } from 'pdfmake/interfaces'
import { formatPdfDate } from '@/shared/utils/paperDates'
import { formatQuantity } from '@/shared/utils/quantity'
import type { Category } from '@/types'
import { cameraTable, printedCameras } from './gearList/cameraTable'
import { addLegend, categoryTable } from './gearList/categoryTable'
import { contactRows } from './gearList/contacts'
import type { ListContext } from './gearList/itemRow'
import { keepCategoriesTogether } from './gearList/pageFlow'
import { createPrintContext, type PrintContext } from './gearList/printContext'
import { printedProviders, providerLegend } from './gearList/providerLegend'
import { departmentOf, type PrintedCategory, printedCategories } from './gearList/rowChanges'
import { shotList } from './gearList/shotList'
import { printedVersion, titleBlock, versionText } from './gearList/titleBlock'
import { paperFooter, paperPage } from './paper'
import { buildDiffLegend } from './pdfDiffRenderer'
import { pdfRuns } from './pdfText'
import type { PdfContentOptions, PdfGroup, PdfLookUp, PdfSnapshot, PdfTheme } from './snapshotTypes'

/** The gear list as a document for the generator. Pure: it runs in the worker and on the page alike. */
export function buildDocDefinition(
  snapshot: PdfSnapshot,
  translate: PdfLookUp,
  theme: PdfTheme,
  options: PdfContentOptions = {},
): TDocumentDefinitions {
  const context = createPrintContext(snapshot, translate, theme, options)
  const { paper, project, t } = context
  // A name of blanks counts as missing. The title is used for both the page and the footer, so
  // they match.
  const title = project.name?.trim() || t('project.untitled')
  const name = t('project.print.title')
  return {
    ...paperPage(paper, `${title} – ${name}`),
    styles: {
      categoryHeader: { fontSize: 11, bold: true },
      statusCell: { fontSize: 8, alignment: 'right', margin: [0, 1, 0, 0] }, // on the line of the name
    },
    content: content(context),
    footer: paperFooter(paper, [
      title,
      options.part ? versionText(context) : `${name} v${printedVersion(context)}`,
      formatPdfDate(snapshot.createdAtISO, snapshot.locale),
    ]),
  }
}

function content(context: PrintContext): Content[] {
  const { project, options, theme, translate, t } = context
  // Without groups the project itself becomes the only group, with the diff from the options, so
  // that one path serves both cases.
  const groups = (options.groups ?? [{ ...project, diff: options.diff }]).map((group) => ({
    group,
    printed: printedCategories(group, group.diff),
  }))
  const categories = groups.flatMap(({ printed }) => printed)
  // Removed rows are printed too, so they have to count for the providers and the quantity width
  // below.
  const all = categories.map(
    ({ category, removed }): Category => ({
      ...category,
      items: [...(category.items ?? []), ...removed],
    }),
  )
  // Text lengths, not amounts: lengths of 1 and 3 give 3 digits, and an empty list gives the
  // minimum of 2. A quantity of zero or none is measured as 1.
  const quantities = all.flatMap(({ items }) =>
    items.map(({ quantity }) => formatQuantity(quantity || 1, context.locale).length),
  )
  const providers = options.showProviders === false ? new Map() : printedProviders(all, context)
  const cameras = printedCameras(project, options)
  const departments = new Set(categories.map(departmentOf).filter(Boolean))
  const list: ListContext = {
    ...context,
    cameras,
    providers,
    digits: Math.max(2, ...quantities),
    showsDepartments: departments.size > 1,
  }
  const tables = groups.flatMap(({ group, printed }) => {
    const inGroup = { ...list, options: { ...options, diff: group.diff } }
    const isFilled = ({ category, removed }: PrintedCategory) => category.items?.length || removed.length
    // The filter runs before the index is taken, so the group is attached to its first category
    // with rows, even if emptier ones precede it.
    return printed.filter(isFilled).flatMap((category, index) => {
      const isFirst = options.groups && index === 0
      return categoryTable(isFirst ? { ...category, group: group as PdfGroup } : category, inGroup) ?? []
    })
  })
  const legend = buildDiffLegend(options.diff?.summary, options.baselineVersion, translate)
  // The legend is joined to the last table before the page flow sees the tables, so that its
  // height can be part of that table. With no tables there is no legend.
  const last = tables.pop()
  if (last) tables.push(legend.length ? addLegend(last, legend, list) : last)
  const title = titleBlock(context)
  const contacts = contactRows(context)
  const specs = cameraTable(context, cameras)
  const suppliers = providerLegend(providers, context)
  // Roughly, as for the tables. The head has two parts, then follow facts and notes.
  const topHeight =
    59 +
    45 * (title.length - 2) +
    (specs.length && 22 + 15 * cameras.length) +
    18 * suppliers.length +
    60 * contacts.length
  // For example, a title of three parts, one supplier and one contact row, without cameras, make
  // 59 + 45 + 18 + 60 = 182. The shot list follows the tables, so it isn't counted. A new block
  // above the tables needs its share in topHeight.
  return [
    ...title,
    ...contacts,
    ...specs,
    ...suppliers,
    ...(tables.length ? [] : [{ text: pdfRuns(t('project.print.empty')), color: theme.muted }]),
    ...keepCategoriesTogether(tables, topHeight),
    ...shotList(context),
  ]
}
