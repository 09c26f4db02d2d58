/** Whether a dialog is in front of the page. The page's own shortcuts then rest. */
export const isDialogOpen = (): boolean => document.querySelector('[role$="dialog"]') !== null
