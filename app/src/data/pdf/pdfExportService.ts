import { type ProjectDiff, withProvidersNamed } from '@/data/projects'
import { exportedFileName } from '@/shared/utils/formatExportFilename'
import type { Project } from '@/types'
import { buildPdfSnapshot, withNamedProviders, withProviderNames } from './buildPdfSnapshot'
import type { GearListData } from './documents/gearList'
import { embedShotImages } from './embedShotImages'
import { exportDocument, makeDocument, type PdfExportResult } from './makeDocument'
import { buildPdfTheme } from './pdfTheme'
import { serializeDiff } from './serializedDiff'
import type { PdfExportOptions, PdfLookUp } from './snapshotTypes'

/**
 * Makes the PDF of a gear list and hands it to the user. Only "download" means that the user has the file:
 * record a version of the project after that answer and no other. `translate` words the names of providers; the
 * list's own texts are those of `locale`.
 */
export const exportPdf = (
  project: Project,
  locale: string,
  translate: PdfLookUp,
  theme?: unknown,
  options: PdfExportOptions = {},
): Promise<PdfExportResult> =>
  exportDocument(
    'gearList',
    locale,
    gearListData(project, locale, translate, theme, options),
    exportedFileName(options.filenameFormat, project),
    options,
  )

/** Makes the file without saving it. Throws the signal's reason when it is aborted. */
export const generatePdfBlob = async (
  project: Project,
  locale: string,
  translate: PdfLookUp,
  theme?: unknown,
  options: PdfExportOptions = {},
): Promise<Blob> =>
  makeDocument('gearList', locale, await gearListData(project, locale, translate, theme, options), options)

async function gearListData(
  project: Project,
  locale: string,
  translate: PdfLookUp,
  theme: unknown,
  options: PdfExportOptions,
): Promise<GearListData> {
  const {
    signal: _signal,
    onProgress: _onProgress,
    filenameFormat: _format,
    workers: _workers,
    providerNames,
    diff,
    groups,
    shots,
    ...content
  } = options
  const names = { ...providerNames, project, t: translate }
  const inWords = (changes: ProjectDiff | undefined) =>
    serializeDiff(
      changes && {
        ...changes,
        itemChangesById: new Map(
          [...changes.itemChangesById].map(([id, change]) => [id, withProvidersNamed(change, names)]),
        ),
        removedItems: changes.removedItems.map((entry) => ({
          ...entry,
          item: withProviderNames(entry.item, names),
        })),
      },
    )
  return {
    snapshot: buildPdfSnapshot(project, locale, names),
    theme: buildPdfTheme(theme),
    options: {
      ...content,
      ...(shots && { shots: await embedShotImages(shots, options.wireframeMode) }),
      diff: inWords(diff),
      ...(groups && {
        groups: groups.map((group) => ({
          ...group,
          categories: withNamedProviders(group.categories, names),
          temporaryGear: withNamedProviders(group.temporaryGear, names),
          diff: inWords(group.diff),
        })),
      }),
    },
  }
}
