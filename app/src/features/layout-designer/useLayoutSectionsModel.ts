import { useMemo } from 'react'
import { type BlockKind, blockKinds, type DocKind, type LayoutBlock, newBlock } from '@/data/pdf-templates'
import { useTranslation } from '@/i18n'
import { countryName } from '@/shared/utils/countries'
import { generateId } from '@/shared/utils/generateId'
import { blockLabels, customerLabels } from './blockLabels'
import { layoutPresets } from './presets'

interface SectionsModel {
  blocks: readonly LayoutBlock[]
  docType?: DocKind
  /** Called with the whole new list. */
  onChange: (blocks: LayoutBlock[]) => void
}

/** A paper may say several things in between, and be signed by two. */
const repeatable: readonly BlockKind[] = ['customText', 'signature']

/** A new block comes before what closes every paper. */
const placeFor = (blocks: readonly LayoutBlock[]): number => {
  const footer = blocks.findIndex(({ kind }) => kind === 'footer')
  return footer < 0 ? blocks.length : footer
}

/** What may be done with the blocks of a layout. It holds nothing itself. */
export function useLayoutSectionsModel({ blocks, docType = 'invoice', onChange }: SectionsModel) {
  const { t, tPlural, locale } = useTranslation()
  const lists = useMemo(() => {
    const labels = blockLabels(t)
    const isFree = (kind: BlockKind) =>
      repeatable.includes(kind) || !blocks.some((block) => block.kind === kind)
    /** The paper beside the list is a sample: it lacks what is for others. */
    const papersOf = ({ customerType, countryCode = [], minLineCount }: LayoutBlock['visibility'] = {}) =>
      [
        customerType && customerLabels(t)[customerType],
        ...countryCode.map((code) => countryName(code, locale) || code),
        minLineCount &&
          tPlural('layoutDesigner.visibility.from', minLineCount, {
            one: 'from {count} line on',
            other: 'from {count} lines on',
          }),
      ]
        .filter(Boolean)
        .join(', ')
    return {
      enabledSections: blocks.map(({ id, kind, visibility }, index) => ({
        id,
        kind,
        label: labels[kind] ?? kind,
        papers: papersOf(visibility),
        index,
      })),
      addableKinds: blockKinds.filter(isFree).map((kind) => ({ kind, label: labels[kind] })),
    }
  }, [blocks, t, tPlural, locale])
  return {
    ...lists,
    toggleOff: (id: string) => onChange(blocks.filter((block) => block.id !== id)),
    /** Answers the id of the new block. */
    add: (kind: BlockKind): string => {
      const id = generateId()
      onChange(blocks.toSpliced(placeFor(blocks), 0, newBlock(kind, id)))
      return id
    },
    move: (from: number, to: number) => {
      const block = blocks[from]
      if (block && to >= 0 && to < blocks.length) onChange(blocks.toSpliced(from, 1).toSpliced(to, 0, block))
    },
    applyPreset: (presetId: string, docKind: DocKind = docType) => {
      const preset = layoutPresets.find(({ id }) => id === presetId)
      if (preset) onChange(preset.blocksFor(docKind))
    },
  }
}
