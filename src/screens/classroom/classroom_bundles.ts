import type { CourseBundle } from '../../backend/redeem_catalogue';
import type { RxCourseItem } from '../../backend/redeem_courses';

/** Stands in until the backend has sent its own series. Those take the place of all of these. */
export const builtInCourseBundles: readonly CourseBundle[] = [
  {
    id: 'posture',
    name: '体态管理',
    nameEn: 'Posture & Alignment',
    icon: '🧘',
    goal: '改善久坐僵硬、圆肩驼背、脊柱活动度、骨盆前倾 / 后倾、肩颈酸痛。',
    coverUrl: '',
    items: [
      { id: 'posture-stretch', name: '功能性伸展训练', coach: '周予安' },
      { id: 'posture-yoga', name: '混合瑜伽', coach: '林知夏' },
      { id: 'posture-pilates', name: '皮拉提斯', coach: '沈若宁' },
      { id: 'posture-bw', name: '自重健身', coach: '陆一鸣' },
    ],
  },
  {
    id: 'postnatal',
    name: '产后恢复',
    nameEn: 'Postnatal Core & Pelvic Recovery',
    icon: '🌸',
    goal: '深层腹横肌激活（改善腹直肌分离）、骨盆带稳定性重建、假胯宽 / 臀部肌群激活（告别盲目卷腹）。',
    coverUrl: '',
    items: [
      { id: 'post-barre', name: '芭蕾提斯', coach: '苏晚晴' },
      { id: 'post-pilates', name: '皮拉提斯', coach: '沈若宁' },
      { id: 'post-band', name: '弹力带', coach: '何书瑶' },
      { id: 'post-yoga', name: 'Yoga', coach: '林知夏' },
    ],
  },
  {
    id: 'senior',
    name: '银发体适能',
    nameEn: 'Senior Fitness & Mobility',
    icon: '🚶',
    goal: '关节友善、坐站平衡防跌倒、中低强度维持肌肉量（防肌少症）、柔和心肺。',
    coverUrl: '',
    items: [
      { id: 'senior-youth', name: '青春永驻系列', coach: '何书瑶' },
      { id: 'senior-taichi', name: '师傅太极拳', coach: '顾长川' },
      { id: 'senior-base', name: '基础运动', coach: '陆一鸣' },
    ],
  },
  {
    id: 'rehab',
    name: '运动康复私教',
    nameEn: 'Medical Fitness & Functional Rehab',
    icon: '🏃',
    goal: '下肢链强化（前叉 / 半月板后期恢复）、肩袖与上肢功能重塑、跑步损伤预防、功能性核心。',
    coverUrl: '',
    items: [
      { id: 'rehab-run', name: '跑者健身营', coach: '程砚秋' },
      { id: 'rehab-band', name: '弹力带', coach: '何书瑶' },
      { id: 'rehab-animal', name: '狂野动物式', coach: '陆一鸣' },
      { id: 'rehab-abs', name: '终极健腹', coach: '程砚秋' },
    ],
  },
];

/** Courses don't name the built-in items, so these are known by their titles. */
const bundleTitleItemIds: Record<string, string> = {
  塑形普拉提: 'post-pilates',
  芭蕾提斯: 'post-barre',
  瑜伽Yoga: 'post-yoga',
  太极拳: 'senior-taichi',
  跑者健身营: 'rehab-run',
  狂野动物式徒手: 'rehab-animal',
};

type Placed = Pick<RxCourseItem, 'bundleItemId' | 'title'>;

/** The item of a series that the course belongs to, if any */
export function bundleItemIdOf({ bundleItemId, title }: Placed, bundles: readonly CourseBundle[]) {
  if (bundleItemId > 0) return String(bundleItemId);
  return bundles === builtInCourseBundles ? bundleTitleItemIds[title.replaceAll(/\s+/g, '')] : undefined;
}

export function bundleIdOf(course: Placed, bundles: readonly CourseBundle[]) {
  const itemId = bundleItemIdOf(course, bundles);
  return bundles.find(({ items }) => items.some(({ id }) => id === itemId))?.id;
}

export const findBundle = (bundles: readonly CourseBundle[], bundleId: string) =>
  bundles.find(({ id }) => id === bundleId);
