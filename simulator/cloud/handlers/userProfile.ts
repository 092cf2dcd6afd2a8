import { orselAccountCalls } from '@orsel/cloud/api/orselAccountCalls';
import { createTokenForNewFile } from '../../net/uploads';
import { handleCalls } from '../CallHandlers';

export const userProfile = handleCalls(orselAccountCalls, {
  GET_OSS_TOKEN: ({ world, fields }) => createTokenForNewFile(world, 'avatars', fields.fileName),

  UPDATE_ACCOUNT_USER_AVATAR({ account, fields }) {
    account.avatarUrl = fields.avatarUrl;
  },

  SET_USER_NICKNAME({ account, fields }) {
    account.nickName = fields.nickname;
  },

  SET_REMOTE_QUICK_UNLOCK({ account, fields }) {
    account.quickUnlock = fields.quickUnlock;
  },
});
