/*
 * Writes the gear list as one self-contained HTML page, styles included. It shares the print
 * context, row merging, badges, warnings and version text with the PDF modules, so both work from
 * the same rules. Data flows from groups to categories to merged rows, each level returning a
 * string that the next one joins; the header and the camera tables go in front. Text is escaped
 * where it enters the markup, and the finished strings are joined as they are, since escaping them
 * again would print their tags.
 */
import { alternativeText, assignmentsOf, recordingSpecs } from '@/data/projects'
import { escapeHtml } from '@/shared/utils/escapeHtml'
import { formatPdfDate } from '@/shared/utils/paperDates'
import { formatQuantity } from '@/shared/utils/quantity'
import type { Category, GearItem } from '@/types'
import { labelWithoutLetter, type PrintedCamera, printedCameras } from './gearList/cameraTable'
import { categoryPeriod, singleProvider } from './gearList/categoryTable'
import { contactLine } from './gearList/contacts'
import { cameraBadges, warningsOf } from './gearList/itemRow'
import { createPrintContext, type PrintContext } from './gearList/printContext'
import { printedProviders } from './gearList/providerLegend'
import { versionText } from './gearList/titleBlock'
import { arrangeRows, itemDetails } from './gearRowTransforms'
import { pdfProviderKey } from './providerCells'
import type { PdfContentOptions, PdfLookUp, PdfSnapshot, PdfTheme } from './snapshotTypes'

/**
 * Exact colour printing matters for the badges: their letters are white, and browsers may
 * otherwise leave out the background behind them. Rows do not break across pages, and a category
 * heading stays with what follows it.
 */
const style = ({ brand, text, muted, line }: PdfTheme) => `
@page { size: A4; margin: 14mm }
body { font: 9pt/1.35 Ubuntu, system-ui, sans-serif; color: ${text}; margin: 0; print-color-adjust: exact }
h1, h2 { color: ${brand}; margin: 0 } h1 { font-size: 20pt } h2 { font-size: 11pt; padding: 2pt 0 }
header { border-bottom: 1pt solid ${brand}; padding-bottom: 6pt; margin-bottom: 8pt }
p, small, th { color: ${muted}; margin: 0; font-weight: normal }
table { width: 100%; border-collapse: collapse; margin-bottom: 8pt }
th { text-align: left; font-size: 7pt } td { padding: 1.5pt 6pt 1.5pt 0; vertical-align: top; overflow-wrap: anywhere }
thead { border: solid ${line}; border-width: .5pt 0 } tr { break-inside: avoid } h2 { break-after: avoid }
.quantity { width: 28pt; font-weight: bold; color: ${muted} } .provider { text-align: right; color: ${muted} }
.camera-badge { color: #fff; font-weight: bold; border-radius: 3pt; padding: 0 4pt; margin-right: 3pt }`

/** The gear list as a plain page, for browsers that can print but not make the PDF. */
export function gearListHtml(
  snapshot: PdfSnapshot,
  translate: PdfLookUp,
  theme: PdfTheme,
  options: PdfContentOptions = {},
): string {
  const context = createPrintContext(snapshot, translate, theme, options)
  const { project, t, locale } = context
  // Without groups the whole project becomes a single group. Its empty name and missing contact
  // make an empty title, which later leaves out the heading.
  const groups = (options.groups ?? [{ ...project, name: '', contact: undefined }]).map((group) => ({
    title: [group.name, contactLine(group.contact)].filter(Boolean).join(' · '),
    categories: [...(group.categories ?? []), ...(group.temporaryGear ?? [])],
  }))
  // Providers are gathered over all groups at once, so one lookup serves every row of the page.
  const categories = groups.flatMap((group) => group.categories)
  const cameras = printedCameras(project, options)
  const providers = printedProviders(categories, context)
  // Two assignments that share a provider key name it once. When providers are hidden the cell
  // stays but is empty, which keeps three columns in each row.
  const providerNames = (item: GearItem) =>
    options.showProviders === false
      ? ''
      : [...new Set(assignmentsOf(item).map(pdfProviderKey))]
          .map((key) => providers.get(key)?.name)
          .join(', ')
  const row = (item: GearItem) => {
    const details = itemDetails(item)
    // The badges are finished markup by now and go into the cell without further escaping.
    const badges = cameraBadges(item, { cameras, options }).map(badge).join('')
    // The alternative is put into its sentence below through a function, so a "$" in the text
    // stays literal. Like each warning it gets a small line of its own under the name.
    const instead = alternativeText(item)
    // Canceled gear stays on the list, struck through instead of bold.
    const tag = item.status === 'canceled' ? 's' : 'b'
    const name = `<${tag}>${escapeHtml(item.name || t('project.diff.unnamed'))}</${tag}>`
    return `<tr><td class="quantity">${escapeHtml(formatQuantity(item.quantity || 1, locale))}x</td><td>${badges}${name}${
      details && ` - ${escapeHtml(details)}`
    }${[instead && t('items.alternative.line').replace('{text}', () => instead), ...warningsOf(item, options)]
      .filter(Boolean)
      .map((text) => `<br><small>${escapeHtml(text)}</small>`)
      .join('')}</td><td class="provider">${escapeHtml(providerNames(item))}</td></tr>`
  }
  const section = (category: Category) => {
    // Equal rows are merged here. The groups that arrangeRows returns are flattened, so their own
    // headings do not appear on this page.
    const rows = arrangeRows(category.items ?? [], singleProvider).flatMap(({ rows }) => rows)
    // A category without rows leaves no heading behind.
    if (!rows.length) return ''
    const remark = [categoryPeriod(category, locale), category.packageCardLabel].filter(Boolean).join(', ')
    return `<table><thead><tr><td colspan="3"><h2>${escapeHtml(category.name)}${
      remark && ` <small>(${escapeHtml(remark)})</small>`
    }</h2></td></tr></thead><tbody>${rows.map(({ item }) => row(item)).join('')}</tbody></table>`
  }
  // The title is tested before it is wrapped, so a group without one adds only its tables.
  const sections = groups.map(
    ({ title: heading, categories: own }) =>
      `${heading && `<h1>${escapeHtml(heading)}</h1>`}${own.map(section).join('')}`,
  )
  const contacts = (options.contacts ?? []).map(
    (contact) => `<p>${escapeHtml(`${contact.name}: ${contactLine(contact)}`)}</p>`,
  )
  // A name of blanks only counts as missing.
  const title = project.name?.trim() || t('project.untitled')
  const date = formatPdfDate(snapshot.createdAtISO, locale)
  const version = versionText(context)
  return `<!doctype html><html lang="${escapeHtml(locale)}"><head><meta charset="utf-8"><title>${escapeHtml(
    `${title} – ${t('project.print.title')}`,
  )}</title><style>${style(theme)}</style></head><body><header><p>${escapeHtml(
    [t('project.print.title'), version, date].join(' · '),
  )}</p><h1>${escapeHtml(title)}</h1><p>${escapeHtml(project.client)}</p>${contacts.join('')}</header>${cameras
    .map((camera) => cameraSpec(camera, context))
    .join('')}${sections.join('')}</body></html>`
}

const badge = ({ letter, color }: { letter: string; color: string }) =>
  `<span class="camera-badge" style="background:${escapeHtml(color)}">${escapeHtml(letter)}</span>`

function cameraSpec({ camera, letter, color }: PrintedCamera, { project, t }: PrintContext): string {
  const cells = (tag: string, values: unknown[]) =>
    values.map((value) => `<${tag}>${escapeHtml(value)}</${tag}>`).join('')
  const specs = recordingSpecs(camera, project)
  // Empty details are left out and the rest move up. With only a sensor mode and a gamma there are
  // two cells, so the labels are cut to the first two and the columns still line up.
  const details = [camera.sensorMode, camera.colorSpace, camera.gamma, camera.battery].filter(Boolean)
  const detailLabels = [
    t('project.print.headers.detail1'),
    t('project.print.headers.detail2'),
    t('project.print.headers.detail3'),
    t('project.print.headers.detail4'),
  ]
  // If nothing remains of the label without its letter, the full label is used, and without any
  // label the word for camera with the letter.
  const label =
    labelWithoutLetter(camera.label ?? '', letter) ||
    camera.label ||
    `${t('project.print.labels.camera')} ${letter}`
  return `<table class="camera-spec"><tr class="camera-spec-header">${cells('th', [
    '',
    t('items.print.headers.item'),
    ...detailLabels.slice(0, details.length),
    t('project.print.labels.resolution'),
    t('project.print.labels.aspectRatio'),
    t('project.print.labels.codec'),
    t('project.print.labels.framerate'),
  ])}</tr><tr><td class="camera-label"><b>${escapeHtml(label)}</b> ${badge({ letter, color })}</td>${cells(
    'td',
    [camera.camera, ...details, specs.resolution, specs.aspectRatio, specs.codec, specs.frameRate],
  )}</tr></table>`
}
