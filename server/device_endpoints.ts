import { Refusal, type Endpoints } from './endpoints.ts';
import type { Member } from './members.ts';

function changeDevice(member: Member, { id, ...change }: { id: number }) {
  const device = member.devices.find((one) => one.id === id);
  if (!device) throw new Refusal('设备不存在');
  Object.assign(device, change);
  return null;
}

export const deviceEndpoints: Endpoints = {
  'GET appDevice/queryBindDevice': ({ member }) =>
    member.devices.map((device) => ({ isBind: '是', isDel: '否', ...device })),
  /** There is one device of each kind. */
  'POST appDevice/bind': ({ member, body }) => {
    const others = member.devices.filter(({ deviceCategory }) => deviceCategory !== body.deviceCategory);
    member.devices = [...others, { ...body, id: Date.now() % 1_000_000 }];
    return null;
  },
  'POST appDevice/unbindDevice': ({ member, body }) => {
    member.devices = member.devices.filter(({ id }) => id !== body.id);
    return null;
  },
  'POST appDevice/updateDeviceName': ({ member, body }) => changeDevice(member, body),
  'POST appDevice/updateDeviceVersion': ({ member, body }) => changeDevice(member, body),
  'POST appDevice/updateDeviceProductType': ({ member, body }) => changeDevice(member, body),
  'GET appDevice/queryBindNomalDevice': ({ member }) =>
    [...member.plainDevices].map((deviceCategory) => ({ deviceCategory, isBind: '是' })),
  'GET appDevice/bindNomal': ({ member, query }) => void member.plainDevices.add(query.deviceCategory!),
  'GET appDevice/unbindNomal': ({ member, query }) => void member.plainDevices.delete(query.deviceCategory!),
  'GET appOTA/query': ({ query }) => ({
    id: 1,
    version_code: '3.2',
    upgrade_zh: '优化连接稳定性，计数更准确。',
    upgrade_en: 'Steadier connection, better counting.',
    package_name: `${query.product_type}_3.2.bin`,
    upgrade_link: '/media/firmware.bin',
  }),
};
