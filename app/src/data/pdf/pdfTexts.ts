/*
 * Carries the texts of a gear list between two sides as one flat record of keys and texts. The
 * record is built by running each key and its English default through a translate function, and
 * lookUpIn turns such a record back into a function of the same type. Code that prints can
 * therefore work with either one. No values for placeholders such as {version} are handed over
 * here.
 */
import { ownValue } from '@/shared/utils/plain'
import type { PdfLookUp, PdfTranslations } from './snapshotTypes'

/** Every text that a gear list prints, with its English default. */
export const pdfTexts = {
  'project.untitled': 'Untitled project',
  'project.diff.unnamed': 'Unnamed',
  'project.departments.camera': 'Camera',
  'project.departments.lighting': 'Lighting',
  'project.departments.grip': 'Grip',
  'project.departments.audio': 'Audio',
  'project.print.title': 'Gear list',
  'project.print.version': 'Version {version}',
  'project.print.page': 'Page {page} of {pages}',
  'project.print.providedBy': 'Provided by',
  'project.print.notes': 'Notes',
  'project.print.empty': 'This gear list is empty.',
  'project.print.shots': 'Shot list',
  'project.print.facts.prep': 'Prep',
  'project.print.facts.shoot': 'Shoot',
  'project.print.facts.return': 'Return',
  'project.print.facts.contact': 'Contact',
  'project.print.facts.shootingDay': '{count} shooting day',
  'project.print.facts.shootingDays': '{count} shooting days',
  'project.print.specs.model': 'Model',
  'project.print.specs.resolution': 'Resolution',
  'project.print.specs.aspectRatio': 'Aspect ratio',
  'project.print.specs.codec': 'Codec',
  'project.print.specs.frameRate': 'Frame rate',
  'project.print.labels.camera': 'Camera',
  'project.print.labels.resolution': 'Res',
  'project.print.labels.aspectRatio': 'Aspect',
  'project.print.labels.codec': 'Codec',
  'project.print.labels.framerate': 'FPS',
  'project.print.headers.detail1': 'Detail 1',
  'project.print.headers.detail2': 'Detail 2',
  'project.print.headers.detail3': 'Detail 3',
  'project.print.headers.detail4': 'Detail 4',
  'items.print.headers.item': 'Item',
  'provider.owned': 'Owned',
  'provider.ownedByContact': 'Owned (contact)',
  'provider.rental': 'Rental',
  'provider.crewmember': 'Crew',
  'provider.shared': 'Shared (crew)',
  'status.needed': 'Needed',
  'status.requested': 'Requested',
  'status.approved': 'Approved',
  'status.canceled': 'Canceled',
  'diff.field.name': 'Name',
  'diff.field.quantity': 'Qty',
  'diff.field.details': 'Details',
  'diff.field.status': 'Status',
  'diff.field.providers': 'Provider',
  'diff.field.category': 'Category',
  'diff.field.changed': 'changed',
  'diff.category.new': 'NEW',
  'diff.category.was': 'was',
  'diff.legend.title': 'Changes since v{version}:',
  'diff.legend.titleGeneric': 'Changes since last export:',
  'diff.legend.added': 'Added',
  'diff.legend.modified': 'Modified',
  'diff.legend.removed': 'Removed',
} as const

/**
 * Goes by the keys of pdfTexts, so a text added there is prepared without a change here. The
 * English default goes along as the fallback: 'status.needed' is asked for as
 * translate('status.needed', 'Needed'). A key that pdfTexts lacks gets no entry, and lookUpIn then
 * answers the caller's fallback or, without one, the key itself. An empty translation is kept, as
 * ?? replaces only null and undefined.
 */
export const buildPdfTranslations = (translate: PdfLookUp): PdfTranslations =>
  Object.fromEntries(Object.entries(pdfTexts).map(([key, text]) => [key, translate(key, text)]))

/** The lookup on the other side, where only the prepared texts are known. */
export const lookUpIn =
  (translations: PdfTranslations | undefined): PdfLookUp =>
  (key, fallback) =>
    (ownValue(translations, key) as string | undefined) ?? fallback ?? key
