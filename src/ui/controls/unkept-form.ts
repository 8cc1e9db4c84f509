/**
 * Names the form of the page's file to which fields for private words belong. What stands in others
 * the browser writes down, to bring the tab back with it, and keeps it after all records are deleted.
 */
export const unkeptForm = 'unkept';
