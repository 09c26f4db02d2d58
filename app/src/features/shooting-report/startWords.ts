import type { Translate } from '@/i18n'

export const startTodayText = (t: Translate) => t('dailyReport.empty.today', "Start today's report")

/** Colleagues in a shared project may begin a second report: they read nothing of this one. */
export const onlyYouText = (t: Translate) =>
  t('dailyReport.empty.private', 'Only you see it until you send it.')
