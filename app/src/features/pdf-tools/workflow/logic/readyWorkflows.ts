/*
 * Holds short chains of tools to start from, and the slugs of the palette by group. The chains are
 * built and laid out once, when the module loads. Their names are functions, so that the language
 * is chosen when they are shown.
 */
import type { Translate } from '@/i18n'
import { layOut } from './layOut'
import type { Steps } from './steps'

/**
 * Joins each tool to the one after it: two slugs give the steps 1 and 2 and the edge 1-2, and a
 * single slug gives no edge. The ids are unique only within one chain. `layOut` replaces the
 * positions of 0, here with x 0 and x 228.
 */
const inLine = (slugs: readonly string[]): Steps =>
  layOut({
    nodes: slugs.map((toolSlug, index) => ({
      id: `${index + 1}`,
      type: 'toolNode',
      position: { x: 0, y: 0 },
      data: { toolSlug },
    })),
    edges: slugs.slice(1).map((_, index) => ({
      id: `${index + 1}-${index + 2}`,
      source: `${index + 1}`,
      target: `${index + 2}`,
    })),
  })

/** Workflows that are offered to people who have none yet. */
export const readyWorkflows: readonly { name: (t: Translate) => string; steps: Steps }[] = [
  {
    name: (t) => t('workflowEditor.ready.combine', 'Combine & Compress'),
    steps: inLine(['merge-pdf', 'compress-pdf']),
  },
  {
    name: (t) => t('workflowEditor.ready.split', 'Split & Watermark'),
    steps: inLine(['split-pdf', 'add-watermark']),
  },
]

/** The tools that the palette offers; its search finds all others. */
export const WORKFLOW_TOOL_GROUPS = {
  organize: [
    'merge-pdf',
    'split-pdf',
    'extract-pages',
    'delete-pages',
    'organize-pdf',
    'rotate-pdf',
    'reverse-pages',
  ],
  edit: [
    'edit-pdf',
    'add-watermark',
    'page-numbers',
    'header-footer',
    'sign-pdf',
    'crop-pdf',
    'bookmark',
    'form-filler',
  ],
  convert: [
    'jpg-to-pdf',
    'image-to-pdf',
    'pdf-to-jpg',
    'pdf-to-png',
    'word-to-pdf',
    'pdf-to-docx',
    'ocr-pdf',
  ],
  optimize: ['compress-pdf', 'linearize-pdf', 'repair-pdf', 'fix-page-size'],
  secure: [
    'encrypt-pdf',
    'decrypt-pdf',
    'flatten-pdf',
    'sanitize-pdf',
    'remove-metadata',
    'change-permissions',
  ],
} as const
