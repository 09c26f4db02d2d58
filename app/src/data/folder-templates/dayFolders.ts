import type { FolderNode } from '../records/folderTemplates'
import type { CardPlace, DayCard, ShootingDay } from '../records/shootingDays'
import { asFolderName, type FolderIssue, validateFolderTree } from './folderNames'
import {
  type NamingContext,
  type Placeholder,
  parseTargetSubfolder,
  placeholdersIn,
  type ResolvedFolder,
  resolveFolderName,
} from './placeholders'

type Day = Pick<ShootingDay, 'date' | 'shootDayNumber' | 'targetSubfolder' | 'cards'>
type Path = readonly string[]

export type DayFolders =
  | {
      ok: true
      /** The folders from the drive's root down, for all cards together. */
      tree: ResolvedFolder[]
      /** Where the files of a card go, by its id. */
      folderOf: ReadonlyMap<string, Path>
      /** Where the day's papers go, if its template has a folder for them. */
      reports: Path | null
    }
  | { ok: false; issues: readonly (Omit<FolderIssue, 'code'> & { code: string })[] }

/** Where cards were copied already: one that is renamed afterwards keeps its folder. */
export interface CopiedFolders {
  /** The folder of each copied card from the drive's root down, and what the card was called then; by its id. */
  own: Readonly<Record<string, CardPlace>>
  /** All folders of the production that hold a card or wait for one, also for one that was removed from its day. */
  taken: readonly Path[]
}

const nothingCopied: CopiedFolders = { own: {}, taken: [] }

/** Drives don't tell capitals from small letters. */
const keyOf = (path: Path) => path.join('/').toLowerCase()

/** "2026-02-18" is "260218" in a name. */
const dayContext = (day: Day, projectName: string): NamingContext => ({
  date: day.date.replaceAll('-', '').slice(2),
  shootDay: String(day.shootDayNumber).padStart(2, '0'),
  projectName: asFolderName(projectName),
})

const cardContext = (common: NamingContext, card: DayCard): NamingContext => ({
  ...common,
  cameraName: asFolderName(card.cameraName ?? ''),
  cameraLetter: card.cameraLetter?.toUpperCase() ?? 'S',
  reelNumber: card.reelNumber,
})

const names = ({ name }: FolderNode, ...wanted: Placeholder[]) =>
  placeholdersIn(name).some((key) => wanted.includes(key as Placeholder))
const namesCamera = (node: FolderNode) => names(node, 'cameraName', 'cameraLetter')
const namesReel = (node: FolderNode) => names(node, 'reelNumber')
const tellsCameras = (nodes: readonly FolderNode[]): boolean =>
  nodes.some((node) => namesCamera(node) || tellsCameras(node.children ?? []))

/** Puts folders into a tree in which some of them may stand already. */
function join(tree: ResolvedFolder[], added: readonly ResolvedFolder[]): void {
  for (const { name, children = [] } of added) {
    const known = tree.find((folder) => folder.name === name)
    const below = known?.children ?? []
    join(below, children)
    if (!known) tree.push({ name, ...(below.length && { children: below }) })
    else if (below.length) known.children = below
  }
}

const chain = (path: Path, inside: ResolvedFolder[] = []): ResolvedFolder[] =>
  path.reduceRight<ResolvedFolder[]>(
    (children, name) => [{ name, ...(children.length && { children }) }],
    inside,
  )

/** How well a folder fits a card: by its reel, its camera, or at least its day. The deepest of the best is taken. */
interface Home {
  rank: number
  path: Path
}

/**
 * The folders of a shooting day, and which card goes where: to the deepest folder that names its reel, else to one with
 * its label. A branch that names a camera is for camera cards, and reel folders outside it are then for sound. A card that
 * has the name which a copied one had then gets a folder of its own, or its files would land between the other's.
 */
export function buildDayFolders(
  template: readonly FolderNode[],
  day: Day,
  projectName: string,
  copied = nothingCopied,
): DayFolders {
  const common = dayContext(day, projectName)
  const subfolder = parseTargetSubfolder(day.targetSubfolder ?? '', common)
  if (!subfolder.ok) return { ok: false, issues: [{ path: [day.targetSubfolder ?? ''], ...subfolder }] }

  const cards = day.cards.map((card): DayCard => {
    const { cardLabel, reelNumber } = copied.own[card.id] ?? card
    return { ...card, cardLabel, reelNumber }
  })
  const taken = new Set(copied.taken.map(keyOf))
  /** The path, or the next free one beside it. What another application was given for this card is free for it. */
  const freePath = (path: Path, { handedOff }: DayCard) => {
    const given = handedOff?.place && keyOf(handedOff.place.folder)
    const isTaken = (key: string) => key !== given && taken.has(key)
    let free = path
    for (let count = 2; isTaken(keyOf([...subfolder.value, ...free])); count++)
      free = [...path.slice(0, -1), `${path.at(-1)}_${count}`]
    return free
  }

  const isSorted = tellsCameras(template)
  const issues: FolderIssue[] = []
  const homes = new Map<string, Home>()
  let reports: Path | null = null

  const isFor = (card: DayCard, node: FolderNode, isOfCamera: boolean) =>
    card.kind === 'camera' ? isOfCamera || !isSorted || !namesReel(node) : !isOfCamera

  /** The cards that share each name that a folder of the template gets. */
  function nameFolders(node: FolderNode, cards: readonly DayCard[], above: Path) {
    const found = new Map<string, DayCard[]>()
    const add = (context: NamingContext, ofName: readonly DayCard[]) => {
      const verdict = resolveFolderName(node.name, context)
      if (verdict.ok) found.set(verdict.value, [...(found.get(verdict.value) ?? []), ...ofName])
      else issues.push({ path: [...above, node.name], code: verdict.code, message: verdict.message })
    }
    if (namesCamera(node) || namesReel(node)) {
      for (const card of cards) add(cardContext(common, card), [card])
    } else add(common, cards)
    return found
  }

  function resolve(nodes: readonly FolderNode[], cards: readonly DayCard[], above: Path, isInside: boolean) {
    const folders: ResolvedFolder[] = []
    for (const node of nodes) {
      const isOfCamera = isInside || namesCamera(node)
      const concerned = cards.filter((card) => isFor(card, node, isOfCamera))
      if (isOfCamera && !concerned.length) continue
      const rank = namesReel(node) ? 3 : namesCamera(node) ? 2 : placeholdersIn(node.name).length ? 1 : 0
      for (const [name, sharing] of nameFolders(node, concerned, above)) {
        const path = [...above, name]
        for (const { id } of sharing) {
          const best = homes.get(id)
          const isBetter = !best || rank > best.rank || (rank === best.rank && path.length > best.path.length)
          if (rank && isBetter) homes.set(id, { rank, path })
        }
        if (node.name.toLowerCase() === 'reports') reports ??= path
        join(folders, [{ name, children: resolve(node.children ?? [], sharing, path, isOfCamera) }])
      }
    }
    return folders
  }

  const tree = resolve(template, cards, [], false)
  const folderOf = new Map<string, Path>()
  for (const card of cards) {
    const { id, cardLabel } = card
    const known = copied.own[id]?.folder
    if (known) {
      folderOf.set(id, known)
      const isInside = keyOf(known).startsWith(keyOf([...subfolder.value, '']))
      if (isInside) join(tree, chain(known.slice(subfolder.value.length)))
      continue
    }
    const { rank, path } = homes.get(id) ?? { rank: 0, path: [] }
    // Where no folder tells the cameras apart, reel 1 of A and reel 1 of B would meet.
    const own = freePath(rank === 3 && isSorted ? path : [...path, asFolderName(cardLabel)], card)
    join(tree, chain(own))
    folderOf.set(id, [...subfolder.value, ...own])
  }
  issues.push(...validateFolderTree(tree))
  if (issues.length) return { ok: false, issues: onlyOnce(issues) }
  return {
    ok: true,
    tree: chain(subfolder.value, tree),
    folderOf,
    reports: reports && [...subfolder.value, ...(reports as Path)],
  }
}

/** Each card may have met the same one. */
const onlyOnce = (issues: readonly FolderIssue[]) => [
  ...new Map(issues.map((issue) => [JSON.stringify(issue), issue])).values(),
]
