import { Copy } from 'lucide-react'
import { fieldMatcher, searchKind } from '@/core/search'
import { type ProjectTemplate, templates } from '@/data/records/templates'
import { FIELD_WEIGHTS } from '@/shared/utils/searchUtils'

const matchTemplate = fieldMatcher(({ name, description, tags }: ProjectTemplate) => [
  { key: 'name', value: name, weight: FIELD_WEIGHTS.name },
  { key: 'notes', value: description, weight: FIELD_WEIGHTS.notes },
  { key: 'tags', value: tags?.join(', ') },
])

export const searchKinds = [
  searchKind<ProjectTemplate>({
    id: 'template',
    title: (t) => t('navigation.pages.templates', 'Templates'),
    icon: Copy,
    order: 60,
    page: '/templates',
    records: templates,
    match: matchTemplate,
    toResult: ({ id, name, description }) => ({
      id,
      name,
      to: `/templates?q=${encodeURIComponent(name)}`,
      place: description,
    }),
  }),
]
