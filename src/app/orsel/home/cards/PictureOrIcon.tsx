/*
 * Shows a picture, or an icon in its place when there is no URL or loading has failed. Failures
 * are kept by URL in an observable map outside the component, so they outlive it and other places
 * that show the same URL share them.
 */
import { Icon, type IconName } from '@components/Icon';
import { COLOR } from '@orsel/foundation/constants/COLOR';
import { Picture } from '@platform/picture';
import { runInAction } from 'mobx';
import { observer } from 'mobx-react';
import { StyleSheet } from 'react-native';
import { failedPictures } from '../store/failedPictures';

interface PictureOrIconProps {
  url: string | undefined;
  /** Fallback if the picture is missing or can't be loaded. */
  icon: IconName;
  iconSize: number;
}

export const PictureOrIcon = observer(function PictureOrIcon({
  url,
  icon,
  iconSize,
}: PictureOrIconProps) {
  // No entry shows the picture alone, and 'failed' the icon alone. Another state shows both, until
  // loading deletes the entry or an error sets it to 'failed'.
  const failureState = url && failedPictures.get(url);
  return (
    <>
      {(!url || failureState) && <Icon name={icon} size={iconSize} color={COLOR.COLOR_A3A3A3} />}
      {url && failureState !== 'failed' && (
        <Picture
          url={url}
          fit="contain"
          style={[styles.picture, failureState && styles.retrying]}
          onLoad={() => runInAction(() => failedPictures.delete(url))}
          onError={() => runInAction(() => failedPictures.set(url, 'failed'))}
        />
      )}
    </>
  );
});

const styles = StyleSheet.create({
  picture: { width: '100%', height: '100%' },
  // After a failure, the picture loads again invisibly, over the icon.
  retrying: { position: 'absolute', opacity: 0 },
});
