/*
 * Builds the paper of a shoot, whose content depends on `kind`: script, breakdown, schedule, floor
 * plans or tables of shots. `build` asks `contentOf` for the content, which passes the data to the
 * page builder of that kind, and wraps the result with a title from `titleOf`. If no content comes
 * back, a short note takes its place. Pictures are handed over apart from the content:
 * `addressesOf` turns them into a map from name to data URL, which goes out as `images`.
 */
import type { Content } from 'pdfmake/interfaces'
import { readBlobAsDataUrl } from '@/shared/utils/io/readBlobAsDataUrl'
import { paperDocument, paperTable } from '../paper'
import type { Paper, PdfDocument } from '../pdfDocument'
import { pdfRuns } from '../pdfText'
import { planRoomOf } from '../shotlist/planRoom'
import { sceneTables } from '../shotlist/sceneTable'
import { schedulePages } from '../shotlist/schedulePages'
import { scriptPages } from '../shotlist/scriptPages'
import type { PaperPictures, PrintedPlan, ShotPaper } from '../shotlist/shotPaper'

declare module '../pdfDocument' {
  interface PdfDocuments {
    shotList: ShotPaper
  }
}

function titleOf({ t }: Paper, kind: ShotPaper['kind']): string {
  switch (kind) {
    case 'script':
      return t('preproduction.paper.script', 'Script')
    case 'breakdown':
      return t('preproduction.paper.breakdown', 'Breakdown')
    case 'schedule':
      return t('preproduction.paper.schedule', 'Shooting schedule')
    case 'floorplan_only':
      return t('preproduction.paper.plans', 'Floor plans')
    // 'floorplan_shotlist' has no case of its own and ends here too, so its title is that of a
    // shot list.
    default:
      return t('preproduction.paper.shots', 'Shot list')
  }
}

/**
 * A group without elements loses its heading as well. If no group has any, the result is an empty
 * array, which makes `build` print its note for an empty paper.
 */
const breakdownPages = (paper: Paper, { breakdown = [] }: ShotPaper): Content[] =>
  breakdown
    .filter(({ elements }) => elements.length)
    .flatMap(({ label, elements }): Content[] => [
      {
        text: pdfRuns(label),
        bold: true,
        fontSize: 10.5,
        color: paper.colors.brand,
        margin: [0, 4, 0, 3],
        headlineLevel: 1,
      },
      paperTable(
        paper,
        [
          { title: paper.t('preproduction.paper.element', 'What') },
          { title: paper.t('preproduction.paper.scenes', 'Scenes'), width: 180 },
        ],
        elements.map(({ name, scenes }) => [
          { text: pdfRuns(name), bold: true },
          { text: pdfRuns(scenes.join(', ')) },
        ]),
      ),
    ])

/** The widths of channel, device, gel, kelvin, height and address. */
const patchWidths = [40, '*', 100, 44, 44, 50] as const

/**
 * The symbols get a first column without a title, so `heads`, `patchWidths` and the cells of a row
 * still match by index. Each row needs as many cells as there are heads. Only the first cell, the
 * one with index 0, is bold.
 */
function patchList(paper: Paper, { patch }: PrintedPlan): Content[] {
  if (!patch?.rows.length) return []
  const columns = patch.heads.map((title, index) => ({ title, width: patchWidths[index] }))
  return [
    paperTable(
      paper,
      [{ title: '', width: 22 }, ...columns],
      patch.rows.map(({ symbol, cells }) => [
        { svg: symbol, fit: [22, 12] },
        ...cells.map((text, index) => ({ text: pdfRuns(text), bold: !index })),
      ]),
    ),
  ]
}

function planPicture(paper: Paper, plan: PrintedPlan, data: ShotPaper): Content[] {
  const { name, picture, svg, patch } = plan
  // The number of patch rows is passed on because the patch table follows right below the picture.
  // It is undefined for a plan without a patch.
  const { width, height } = planRoomOf(data, patch?.rows.length)
  // A plan with neither picture prints nothing here: its name and its patch list go too. If both
  // are there, `picture` wins over `svg`.
  if (!picture && !svg) return []
  return [
    { text: pdfRuns(name), bold: true, fontSize: 10.5, margin: [0, 4, 0, 4], headlineLevel: 1 },
    {
      ...(picture ? { image: picture } : { svg: svg ?? '' }),
      fit: [width, height],
      margin: [0, 0, 0, 10],
    } as Content,
    ...patchList(paper, plan),
  ]
}

function planPages(paper: Paper, data: ShotPaper): Content[] {
  const { plans = [], scenes, kind } = data
  if (kind === 'floorplan_only') {
    // The page break sits on the heading, the first node of a plan. For the first plan `index` is
    // 0, and spreading 0 adds nothing, so the paper doesn't begin with a break.
    return plans.flatMap((plan, index) => {
      const [first, ...rest] = planPicture(paper, plan, data)
      return first
        ? [{ ...(first as object), ...(index && { pageBreak: 'before' }) } as Content, ...rest]
        : []
    })
  }
  // Scenes on a plan are printed below it, even if the plan has no picture, and the others follow
  // at the end. With plans for [a, b] and [b] and the scenes a, b and c, the first plan gets a and
  // b, the second b again, and c comes last.
  const shown = new Set(plans.flatMap(({ sceneIds }) => sceneIds))
  return [
    ...plans.flatMap((plan) => [
      ...planPicture(paper, plan, data),
      ...sceneTables(
        paper,
        data,
        scenes.filter(({ id }) => plan.sceneIds.includes(id)),
      ),
    ]),
    ...sceneTables(
      paper,
      data,
      scenes.filter(({ id }) => !shown.has(id)),
    ),
  ]
}

function contentOf(paper: Paper, data: ShotPaper): Content[] {
  switch (data.kind) {
    case 'script':
      return scriptPages(data)
    case 'breakdown':
      return breakdownPages(paper, data)
    case 'schedule':
      return schedulePages(paper, data)
    case 'floorplan_shotlist':
    case 'floorplan_only':
      return planPages(paper, data)
    default:
      return sceneTables(paper, data, data.scenes)
  }
}

/** A day, a scene or an episode may have nothing of what the paper is for. */
const emptyPage = ({ t, colors }: Paper): Content[] => [
  { text: t('preproduction.paper.empty', 'There is nothing here yet.'), color: colors.muted },
]

/**
 * The files are read side by side. One failed read rejects the whole build, and without pictures
 * the map is empty.
 */
async function addressesOf(pictures: PaperPictures = {}): Promise<Record<string, string>> {
  const addresses = Object.entries(pictures).map(
    async ([name, file]) => [name, await readBlobAsDataUrl(file)] as const,
  )
  return Object.fromEntries(await Promise.all(addresses))
}

/** The papers of preproduction, from the script to the shooting schedule. */
const shotList: PdfDocument<ShotPaper> = {
  build: async (data, paper) => {
    const content = contentOf(paper, data)
    return {
      ...paperDocument(paper, {
        kind: titleOf(paper, data.kind),
        title: data.project,
        subtitle: data.client,
        mark: data.mark,
        orientation: data.isLandscape ? 'landscape' : 'portrait',
        content: content.length ? content : emptyPage(paper),
      }),
      images: await addressesOf(data.pictures),
    }
  },
}
export default shotList
