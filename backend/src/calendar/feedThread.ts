import { answerJobs } from '../threads/answerJobs'
import { feedFile } from './feedFile'

answerJobs((job: Parameters<typeof feedFile>) => feedFile(...job))
