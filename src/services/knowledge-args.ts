export interface KnowledgeArgs {
  /** The id of what is wanted, such as "method.dial"; without one its home opens. */
  readonly anchor?: string | undefined;
  /** Where nothing has that id, the page says so and doesn't show the home instead. */
  readonly strictAnchor?: boolean;
  /** Opened from the knowledge base itself, where Back leads home. */
  readonly isInside?: boolean;
}
