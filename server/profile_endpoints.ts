import type { Endpoints } from './endpoints.ts';

export const profileEndpoints: Endpoints = {
  'GET appSetUp/queryPersonalInformation': ({ member }) => [member.user],
  'POST appSetUp/updatePersonalInformation': ({ member, body }) => {
    Object.assign(member.user, body);
    return null;
  },
  'POST appHistory/queryBodyWeight': ({ member }) => member.weights,
  'POST appHistory/queryInitialBodyWeight': ({ member }) => member.weights.slice(-1),
  'POST appHistory/addBodyWeight': ({ member, body }) => {
    member.weights.unshift({ bodyWeight: body.bodyWeight, adc: body.adc, weighingDate: Date.now() });
    return null;
  },
};
