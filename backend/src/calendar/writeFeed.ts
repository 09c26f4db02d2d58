import { limits } from '../limits'
import { createThreads } from '../threads/createThreads'
import type { feedFile } from './feedFile'
import feedThread from './feedThread?program'

/** A calendar feed, written beside the thread that answers pages: its owner may have thousands of days. */
const inThread = createThreads<Parameters<typeof feedFile>, string>(feedThread, limits.calendarFeeds)
export const writeFeed = (...job: Parameters<typeof feedFile>): Promise<string> => inThread(job)
