/** What the current course's knowledge base may be used for. */
export class CourseCoachingPolicy {
  constructor(
    readonly hasKnowledgeBase: boolean,
    /** The person's own switch. */
    private readonly coachingAdviceEnabled: boolean,
  ) {}

  /** Its lines may be shown and spoken during the lesson. */
  get speaksKnowledgeBase(): boolean {
    return this.hasKnowledgeBase && this.coachingAdviceEnabled;
  }
}
