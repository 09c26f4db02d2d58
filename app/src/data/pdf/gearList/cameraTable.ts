/*
 * Lays out the project's cameras as one table, a row for each package with its model and recording
 * specs. `printedCameras` fixes letter, order and colour first, and the item rows take their
 * camera badges from the same kind of list. `cameraTable` then drops the empty packages, has
 * `columnWidths` measure the rest and builds header and rows from those widths. A spec that no
 * shown camera has keeps its place in every row but shrinks to nothing.
 */
import type { Content, TableCell } from 'pdfmake/interfaces'
import {
  allCameraPackages,
  assignCameraPackageLetters,
  frameRateText,
  letterOf,
  recordingSpecs,
  specText,
} from '@/data/projects'
import { cameraColor } from '@/shared/utils/cameraColors'
import type { CameraPackage, Project } from '@/types'
import { contentWidth, paperCaption } from '../paper'
import { type PdfRun, pdfRuns } from '../pdfText'
import type { PdfContentOptions } from '../snapshotTypes'
import type { PrintContext } from './printContext'

export interface PrintedCamera {
  camera: CameraPackage
  letter: string
  color: string
}

/** The cameras in the order of their letters. */
export function printedCameras(
  project: Pick<Project, 'settings'>,
  { cameraColors }: PdfContentOptions,
): PrintedCamera[] {
  // A package without an entry here takes its position in the package list instead: position 2
  // gets index 2 and `letterOf(2)`. The index then decides both the order and the colour.
  const letters = assignCameraPackageLetters(project)
  return allCameraPackages(project)
    .map((camera, position) => ({
      camera,
      ...(letters.get(camera.id) ?? { index: position, letter: letterOf(position) }),
    }))
    .sort((a, b) => a.index - b.index)
    .map(({ camera, index, letter }) => ({ camera, letter, color: cameraColor(index, cameraColors).color }))
}

/**
 * "Cam" of "Cam A" and of "A Cam": the package's own letter is printed behind it. Other letters tell cameras apart, as in
 * "Pit L" and "Pit R".
 */
export const labelWithoutLetter = (label: string, letter: string): string =>
  label
    .trim()
    .replace(/^(cam|camera|kamera)\s+[A-Z]$/i, '$1')
    .replace(/\s+([A-Z]{1,2})$/, (end, last) => (last === letter ? '' : end))
    .replace(/^[A-Z]\s+(?=cam\b|camera\b|kamera\b)/i, '')

/**
 * Usual widths in points. The order of the keys is the order of the columns, so the headers and
 * the cells of each row in `cameraTable` have to follow it.
 */
const specWidths = { resolution: 68, aspectRatio: 66, codec: 76, frameRate: 68 }
const cellSpace = 4

/** Columns grow for their longest text as long as the models keep to their lines; one without any takes no room. */
function columnWidths(
  cameras: PrintedCamera[],
  labelOf: (printed: PrintedCamera) => string,
  project: Project,
) {
  const widthOf = (textOf: (printed: PrintedCamera) => string) =>
    4 + 4.7 * Math.max(...cameras.map((printed) => textOf(printed).length))
  // `labelOf` leaves the letter out, so 12 points are added for it. Up to 8 characters stay at 58
  // points, 9 give 12 + 4 + 42.3 = 58.3, and from 22 on the width is held at 118.
  const label = Math.min(Math.max(58, 12 + widthOf(labelOf)), 118)
  const usual = Object.entries(specWidths) as [keyof typeof specWidths, number][]
  const model = widthOf(({ camera }) => specText(camera.camera))
  const lengths = usual.map(([key, width]) => {
    // One camera with a value is enough to keep the column.
    const isEmpty = cameras.every(({ camera }) => !recordingSpecs(camera, project)[key])
    return {
      width: isEmpty ? 0 : width,
      wanted: widthOf(({ camera }) => recordingSpecs(camera, project)[key]),
    }
  })
  // What the page has left once the label, the longest model and the usual widths are placed. It
  // may be negative, and then no column grows.
  let spare =
    contentWidth.portrait - lengths.reduce((sum, { width }) => sum + width, label + model + 6 * cellSpace)
  // Room is given out from left to right, wholly or not at all. A codec of 20 characters wants 4 +
  // 94 = 98 points, 22 more than usual: with 30 to spare it gets them and leaves 8 for the frame
  // rate, with 20 it stays at 76 and leaves all 20. An empty column asks for nothing.
  const specs = lengths.map(({ width, wanted }) => {
    const more = width && Math.max(0, wanted - width)
    if (more > spare) return width
    spare -= more
    return width + more
  })
  return [label, '*', ...specs]
}

export function cameraTable(
  { project, theme, locale, t }: PrintContext,
  cameras: PrintedCamera[],
): Content[] {
  // The empty package of a new project tells a reader nothing.
  const shown = cameras.filter(({ camera }) => camera.camera || camera.recordingResolution || camera.codec)
  // Also keeps `columnWidths` from an empty list, where `Math.max` would give -Infinity.
  if (!shown.length) return []
  // The widths are measured with this same function, so a blank label counts with the length of
  // the word that replaces it.
  const labelOf = ({ camera: { label = '' }, letter }: PrintedCamera) =>
    labelWithoutLetter(label, letter) || t('project.print.labels.camera')
  const header = (text: string): TableCell => ({
    ...paperCaption({ locale, colors: theme }, text, [0, 2, 0, 2]),
    fillColor: theme.headerFill,
    alignment: 'center',
  })
  const cell = (text: PdfRun[]): TableCell => ({
    text,
    fontSize: 9,
    alignment: 'center',
    color: theme.text,
    margin: [0, 2, 0, 2],
  })
  const rows = shown.map((printed) => {
    const { camera, letter, color } = printed
    const { resolution, aspectRatio, codec, frameRate } = recordingSpecs(camera, project)
    // The no-break space keeps the letter on the line of its label.
    return [
      cell([...pdfRuns(`${labelOf(printed)}\u00A0`, {}, 20), ...pdfRuns(letter, { bold: true, color })]),
      cell(pdfRuns(specText(camera.camera))),
      ...[resolution, aspectRatio, codec, frameRateText(frameRate)].map((text) =>
        cell(pdfRuns(text, {}, 12)),
      ),
    ]
  })
  const widths = columnWidths(shown, labelOf, project)
  // An empty column loses its padding too, or a gap of 4 points would remain where it stood.
  const padding = (column: number) => (widths[column] === 0 ? 0 : cellSpace / 2)
  const headers = [
    t('project.print.labels.camera'),
    t('project.print.specs.model'),
    t('project.print.specs.resolution'),
    t('project.print.specs.aspectRatio'),
    t('project.print.specs.codec'),
    t('project.print.specs.frameRate'),
  ]
  return [
    {
      margin: [0, 0, 0, 6],
      table: {
        headerRows: 1,
        dontBreakRows: true,
        widths,
        body: [headers.map((text, column) => header(widths[column] === 0 ? '' : text)), ...rows],
      },
      layout: {
        hLineWidth: (line) => (line < 2 ? 0.5 : 0),
        vLineWidth: () => 0,
        hLineColor: () => theme.faintLine,
        paddingLeft: padding,
        paddingRight: padding,
        paddingTop: () => 0.8,
        paddingBottom: () => 0.8,
      },
    },
  ]
}
