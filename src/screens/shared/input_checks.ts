/** A mobile number of mainland China */
export const checkPhone = (text: string) => /^1[3-9]\d{9}$/.test(text);

export const checkPwd = (text: string) => /^\w{6,16}$/.test(text);

export const checkRepeatPwd = (password: string, repeated: string) =>
  repeated === password && repeated.length >= 6 && repeated.length <= 16;

/** What a name may be made of. */
export const checkSymbol = (text: string) => /^[-a-zA-Z 0-9_\u4e00-\u9fa5?]*$/.test(text);
