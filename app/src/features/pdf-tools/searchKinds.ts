/*
 * Describes tools and saved workflows to the app's search: where the records come from, which
 * fields are matched and how a hit becomes a link. A tool leads to its own page, a workflow to the
 * editor with its id in the query.
 */
import { Workflow, Wrench } from 'lucide-react'
import { fieldMatcher, searchKind } from '@/core/search'
import { type PdfTool, pdfTools } from '@/data/pdf-tools'
import { type PdfWorkflow, pdfWorkflows } from '@/data/records/pdfWorkflows'
import { translate } from '@/i18n'
import { formatDate } from '@/shared/utils/dates'

/**
 * A tool's name is a function of the translator, so the matcher calls it with translate and
 * compares the translated text. The slug is split into words: scan-document can be found as "scan
 * document".
 */
const matchTool = fieldMatcher(({ name, features, slug }: PdfTool) => [
  { key: 'name', value: name(translate), weight: 2 },
  { key: 'tags', value: [...features, slug.replaceAll('-', ' ')].join(', ') },
])

export const searchKinds = [
  searchKind<PdfTool>({
    id: 'pdfTool',
    title: (t) => t('navigation.pages.pdfTools', 'PDF Tools'),
    icon: Wrench,
    order: 95,
    page: '/pdf-tools',
    records: () => pdfTools,
    match: matchTool,
    toResult: ({ slug, name, summary }, { t }) => ({
      id: slug,
      name: name(t),
      to: `/pdf-tools/${slug}`,
      place: summary(t),
    }),
  }),
  searchKind<PdfWorkflow>({
    id: 'pdfWorkflow',
    title: (t) => t('workflowEditor.title', 'Workflows'),
    icon: Workflow,
    order: 96,
    page: '/pdf-tools/workflow-editor',
    records: pdfWorkflows,
    match: fieldMatcher(({ name }: PdfWorkflow) => [{ key: 'name', value: name, weight: 2 }]),
    toResult: ({ id, name, createdAt }) => ({
      id,
      name,
      to: `/pdf-tools/workflow-editor?open=${id}`,
      place: formatDate(createdAt),
    }),
  }),
]
