import { Wrench } from 'lucide-react'
import { fieldMatcher, searchKind } from '@/core/search'
import { type PdfTool, pdfTools } from '@/data/pdf-tools'
import { translate } from '@/i18n'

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
]
