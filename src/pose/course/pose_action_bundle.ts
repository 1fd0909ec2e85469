import { PoseActionGroupCatalog, type PoseActionGroup, type PoseActivityPolicy } from './pose_action_group_catalog';

/** The kinds of movement that apply at one moment of a lesson. */
export class PoseActionBundle {
  static readonly empty = new PoseActionBundle([]);

  /** Posture alone decides only if that is so for every group. */
  readonly resolvedActivityPolicy: PoseActivityPolicy;
  readonly debugLabel: string;

  constructor(readonly groups: readonly PoseActionGroup[]) {
    const isPoseOnly = groups.length > 0 && groups.every((group) => group.activityPolicy === 'poseOnly');
    this.resolvedActivityPolicy = isPoseOnly ? 'poseOnly' : 'relativeToDemo';
    this.debugLabel = groups.map((group) => group.id).join('+') || 'none';
  }

  /** Skips ids that this version doesn't know: knowledge bases are written apart from the app. */
  static fromIds(ids: readonly string[]): PoseActionBundle {
    return new PoseActionBundle(ids.flatMap((id) => PoseActionGroupCatalog.get(id) ?? []));
  }
}
