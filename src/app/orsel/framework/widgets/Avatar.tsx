import { Icon } from '@components/Icon';
import { useRetryOnReconnect } from '@components/useRetryOnReconnect';
import { accounts } from '@orsel/cloud/account/AccountController';
import { COLOR } from '@orsel/foundation/constants/COLOR';
import { Picture } from '@platform/picture';
import { type ReactNode, useCallback, useEffect, useEffectEvent, useState } from 'react';
import { type StyleProp, StyleSheet, View, type ViewStyle } from 'react-native';

interface AvatarProps {
  /** URL of a picture in the cloud, which may be encrypted, or path of a local file. */
  avatar?: string | null;
  avatarStyle: StyleProp<ViewStyle>;
  defaultImage?: ReactNode;
  /** Pass this on screens that stay mounted. A failed download is retried whenever this becomes true. */
  isScreenVisible?: boolean;
}

export function Avatar({ avatar, avatarStyle, defaultImage, isScreenVisible = true }: AvatarProps) {
  const file = useAvatarFile(avatar ?? '', isScreenVisible);
  const [damagedFile, setDamagedFile] = useState<string>();
  const hasPicture = file !== undefined && file !== damagedFile;
  return (
    <View style={[styles.place, avatarStyle, styles.frame]}>
      {hasPicture ? (
        <Picture url={file} style={StyleSheet.absoluteFill} onError={() => setDamagedFile(file)} />
      ) : (
        (defaultImage ?? <Icon name="account" size={28} color={COLOR.COLOR_WHITE} />)
      )}
    </View>
  );
}

/** Returns the path of the local copy, or undefined until it exists. */
function useAvatarFile(url: string, isScreenVisible: boolean): string | undefined {
  // `filePath` is missing if the download failed.
  const [copy, setCopy] = useState<{ url: string; filePath?: string }>();
  const isRemote = url.startsWith('http');
  const download = useCallback(() => {
    let isCurrent = true;
    if (isRemote) {
      accounts()
        .downloadAvatar(url)
        .then(({ data }) => isCurrent && setCopy({ url, filePath: data?.filePath }));
    }
    return () => {
      isCurrent = false;
    };
  }, [url, isRemote]);
  useEffect(download, [download]);
  const isCurrentUrl = copy?.url === url;
  const hasFailed = isCurrentUrl && !copy.filePath;
  useRetryOnReconnect(hasFailed, download);
  const retry = useEffectEvent(() => hasFailed && download());
  useEffect(() => {
    if (isScreenVisible) {
      retry();
    }
  }, [isScreenVisible]);

  if (!isRemote) {
    return url || undefined;
  }
  // `copy` may still be the avatar of the previous user.
  return isCurrentUrl ? copy.filePath : undefined;
}

const styles = StyleSheet.create({
  place: { backgroundColor: COLOR.COLOR_B7B7B7 },
  frame: { alignItems: 'center', justifyContent: 'center', overflow: 'hidden' },
});
