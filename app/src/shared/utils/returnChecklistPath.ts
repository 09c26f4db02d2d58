/** A project's return checklist stands below its budget. */
export const returnChecklistPath = (projectId: string): string =>
  `/project/${encodeURIComponent(projectId)}?tab=budget#return-checklist`
