import { File, FileImage, FileText, Link, type LucideIcon } from 'lucide-react'
import type { ProjectDocument } from '@/data/records/project-sections/documents'

export function documentIcon({ kind, file_type = '' }: ProjectDocument): LucideIcon {
  if (kind === 'link') return Link
  if (file_type.startsWith('image/')) return FileImage
  return file_type === 'application/pdf' ? FileText : File
}
